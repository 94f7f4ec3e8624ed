/*
 * Tells the input manager which touches to pass over: those on a listed component, at a point
 * inside one of the colliders. In Socket mode the list is made anew from the socket's contents at
 * each question; in Children mode it is what UpdateInputsFromChildren gathered beforehand.
 */
#include "framework/core/ClickIgnorer.h"

#include "engine/physics/Collider2D.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"

void ClickIgnorer::Describe(Description<ClickIgnorer>& type) {
    type.Extends<Component>()
        .Saved("colliders", &ClickIgnorer::colliders)
        .Saved("operationMode", &ClickIgnorer::operationMode)
        .Saved("socket", &ClickIgnorer::socket)
        .Saved("parent", &ClickIgnorer::parent)
        .SceneOnly("inputs", &ClickIgnorer::inputs)
        .Designers("UpdateInputsFromChildren", &ClickIgnorer::UpdateInputsFromChildren);
}

void ClickIgnorer::OnFirstFrame() {
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->shouldIgnoreIInput += {this, &ClickIgnorer::ShouldIgnoreInput};
}

void ClickIgnorer::UpdateInputsFromChildren() {
    if (!parent) parent = &GetTransform();
    inputs.clear();
    for (auto* input : GetGameObject().GetComponentsInChildren<IInput>(true))
        inputs.push_back(dynamic_cast<Component*>(input));
}

bool ClickIgnorer::ShouldIgnoreInput(IInput* input, Vector2 position) {
    if (!enabled) return false;
    if (operationMode == OperationMode::Socket && !socket) socket = GetComponent<Socket>();
    // If no socket is found either, the stored inputs are used as they are.
    if (operationMode == OperationMode::Socket && socket) {
        inputs.clear();
        std::ranges::copy(ListIn<Draggable>(socket), std::back_inserter(inputs));
    }
    auto* touched = dynamic_cast<Component*>(input);
    // Both must hold. Without colliders nothing is passed over, however long the list is, and
    // empty entries among them are skipped.
    return std::ranges::find(inputs, Ref<Component>(touched)) != inputs.end() &&
           std::ranges::any_of(colliders,
                               [&](const auto& area) { return area && area->OverlapPoint(position); });
}
