/*
 * Holds the settings of a filter for sockets, and the tables that give its enumerations stored
 * names. limitingType chooses what is asked about an item; filteringType or dhFiltering then says
 * what being listed means. With the defaults both modes are Disabled, so every item passes until a
 * designer changes them.
 */
#pragma once
#include "framework/characters/CharacterKinds.h"
#include "framework/core/Socket.h"

// Lets a socket take only some things: by their name, their age, or a value that they hold.
class SocketLimiter : public Component {
public:
    enum class LimitingType { ByDataHolder, ByName, ByCharacterAge };
    enum class FilteringType { Disabled, Include, Exclude };
    // Chooses both the holder component that is looked for on the item and the list below that its
    // values are compared with.
    enum class DataHolderType { KeyTag, String, Bool, Int, Color };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketLimiter"};
    static void Describe(Description<SocketLimiter>& type);
    void OnCreated() override;

    LimitingType limitingType = LimitingType::ByDataHolder;
    FilteringType filteringType = FilteringType::Disabled;  // of names and ages
    FilteringType dhFiltering = FilteringType::Disabled;    // of values
    DataHolderType dataHolderType = DataHolderType::KeyTag;
    Array<Text> nameList;
    // Runs alongside nameList by index, so a change in the order of one needs the same change in
    // the other.
    Array<bool> nameStrict;  // the whole name as it stands; others only contain it, in any case
    Array<Ref<KeyTag>> keyTagList;
    Array<Text> stringList;
    Array<bool> boolList;
    Array<int> intList;
    Array<Color> colorList;
    Array<CharacterAge> ageList;

private:
    bool Filter(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    bool HasListedName(const GameObject& item) const;
    bool HasListedAge(const GameObject& item) const;
    bool HoldsListedValue(const GameObject& item) const;
};

// Names and numbers repeat the enum above by hand. Keep both in step: a kind put in the middle
// would shift the numbers of those after it.
template <>
inline constexpr auto EnumerationOf<SocketLimiter::LimitingType> =
    Enumeration({"Extensions", "Framework.Extensions.SocketLimiter+LimitingType"},
                {{"ByDataHolder", 0}, {"ByName", 1}, {"ByCharacterAge", 2}});
template <>
inline constexpr auto EnumerationOf<SocketLimiter::FilteringType> =
    Enumeration({"Extensions", "Framework.Extensions.SocketLimiter+FilteringType"},
                {{"Disabled", 0}, {"Include", 1}, {"Exclude", 2}});
template <>
inline constexpr auto EnumerationOf<SocketLimiter::DataHolderType> =
    Enumeration({"Extensions", "Framework.Extensions.SocketLimiter+DataHolderType"},
                {{"KeyTag", 0}, {"String", 1}, {"Bool", 2}, {"Int", 3}, {"Color", 4}});
