/*
 * Decides whether a socket may receive an item. OnCreated hooks Filter into the socket on the same
 * object. For each item, Filter picks one question by limitingType, has a helper look the item up
 * in the matching list, and lets the mode turn "listed" into yes or no. The lists are only read
 * here.
 */
#include "framework/wiring/SocketLimiter.h"

#include "engine/Log.h"
#include "framework/characters/CharacterController.h"
#include "framework/utility/Names.h"
#include "framework/wiring/DataHolders.h"

void SocketLimiter::Describe(Description<SocketLimiter>& type) {
    type.Extends<Component>()
        .Saved("limitingType", &SocketLimiter::limitingType)
        .Saved("filteringType", &SocketLimiter::filteringType)
        .Saved("dhFiltering", &SocketLimiter::dhFiltering)
        .Saved("dataHolderType", &SocketLimiter::dataHolderType)
        .Saved("nameList", &SocketLimiter::nameList)
        .Saved("nameStrict", &SocketLimiter::nameStrict)
        .Saved("keyTagList", &SocketLimiter::keyTagList)
        .Saved("stringList", &SocketLimiter::stringList)
        .Saved("boolList", &SocketLimiter::boolList)
        .Saved("intList", &SocketLimiter::intList)
        .Saved("colorList", &SocketLimiter::colorList)
        .Saved("ageList", &SocketLimiter::ageList);
}

// Without a socket on the same object this logs an error and hooks in nothing, so nothing is
// limited.
void SocketLimiter::OnCreated() {
    auto* socket = GetComponent<Socket>();
    if (!socket)
        return Log::Error("Socket not found for SocketLimiter on <b>" + GetTransform().Object::Describe() +
                          "</b>.");
    socket->shouldReceiveSocketHandler += {this, &SocketLimiter::Filter};
}

bool SocketLimiter::Filter(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*) {
    // Include takes what is listed and Exclude what is not. For a listed item under Exclude, true
    // is compared with false, so it is refused.
    auto passes = [](FilteringType mode, bool isListed) {
        return mode == FilteringType::Disabled || isListed == (mode == FilteringType::Include);
    };
    switch (limitingType) {
        case LimitingType::ByName:
            return passes(filteringType, HasListedName(item->GetGameObject()));
        case LimitingType::ByCharacterAge:
            return passes(filteringType, HasListedAge(item->GetGameObject()));
        case LimitingType::ByDataHolder:
            return passes(dhFiltering, HoldsListedValue(item->GetGameObject()));
    }
    // A limitingType outside the three named kinds limits nothing.
    return true;
}

// One matching name is enough. An empty list matches nothing, so Include then refuses every item
// and Exclude takes every one.
bool SocketLimiter::HasListedName(const GameObject& item) const {
    for (std::size_t i = 0; i < nameList.size(); ++i) {
        // nameStrict may be shorter than nameList, and names past its end are loose. With names
        // Cup and Plate and only one flag, true, Cup must match exactly while "blueplate" passes
        // for Plate.
        const bool isStrict = i < nameStrict.size() && nameStrict[i];
        if (isStrict ? item.GetName() == nameList[i] : ContainsIgnoringCase(item.GetName(), nameList[i]))
            return true;
    }
    return false;
}

// An item that is no character counts as not listed, so Exclude takes it.
bool SocketLimiter::HasListedAge(const GameObject& item) const {
    const auto* character = item.GetComponent<CharacterController>();
    return character && std::ranges::count(ageList, character->GetAge());
}

// Uses ValueExists rather than GetValue, because reading a value would move the holder on and tell
// its listeners. An item without this holder is not listed.
template <class Holder, class T>
static bool HoldsAny(const GameObject& item, const Array<T>& values) {
    const auto* holder = item.GetComponent<Holder>();
    return holder &&
           std::ranges::any_of(values, [&](const auto& value) { return holder->ValueExists(value); });
}

// Only the list that belongs to dataHolderType is looked at; what stands in the others has no
// effect.
bool SocketLimiter::HoldsListedValue(const GameObject& item) const {
    switch (dataHolderType) {
        case DataHolderType::KeyTag:
            return HoldsAny<DataHolderKeyTag>(item, keyTagList);
        case DataHolderType::String:
            return HoldsAny<DataHolderString>(item, stringList);
        case DataHolderType::Bool:
            return HoldsAny<DataHolderBool>(item, boolList);
        case DataHolderType::Int:
            return HoldsAny<DataHolderInt>(item, intList);
        case DataHolderType::Color:
            return HoldsAny<DataHolderColor>(item, colorList);
    }
    return false;
}
