#pragma once
#include <utility>

#include "framework/core/Socket.h"

// What someone hides, and shows again: only that, since others hide things too.
class HiddenThings {
public:
    void Hide(GameObject& thing) {
        if (!thing.IsActive()) return;
        thing.SetActive(false);
        things.push_back(&thing);
    }
    void HideContent(const Socket& socket, const SocketHandlerBase* butNot = nullptr) {
        for (const Ref<SocketHandlerBase>& element : List<Ref<SocketHandlerBase>>(socket.elements))
            if (element && element != butNot) Hide(element->GetGameObject());
    }
    // What it hid before a save.
    void TakeUpContent(const Socket& socket) {
        for (SocketHandlerBase* element : socket.elements)
            if (element && !element->GetGameObject().IsActive()) things.push_back(&element->GetGameObject());
    }
    void ShowAgain() {
        for (const Ref<GameObject>& thing : std::exchange(things, {}))
            if (thing) thing->SetActive(true);
    }

private:
    std::vector<Ref<GameObject>> things;
};
