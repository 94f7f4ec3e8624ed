#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/objects/Component.h"
#include "framework/core/SocketTag.h"

enum class ShareableFlags { WriteToSharedFolder, Character, MailItem };

class ShareableTag : public NamedTag<ShareableTag> {
public:
    static constexpr TypeName Stored{"Core", "ShareableTag"};
    static void Describe(Description<ShareableTag>& type) { type.Extends<DataAsset>(); }
};

// A kind of character.
class CharacterTag final : public ShareableTag {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.CharacterTag"};
    static void Describe(Description<CharacterTag>& type) { type.Extends<ShareableTag>(); }
};

// Marks an object that all rooms and all apps of the group can have, most often a character.
class Shareable : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Shareable"};
    static void Describe(Description<Shareable>& type);

    ShareableFlags ShareOptions = ShareableFlags::WriteToSharedFolder;
    std::int32_t CharacterCategory = 0;  // in the menu of characters
    std::uint32_t Favorite = 0;          // not 0: the child likes it best
    Ref<ShareableTag> shareableTag;
};

bool IsPerson(const Component& who);

template <>
inline constexpr auto EnumerationOf<ShareableFlags> =
    Enumeration({"Core", "Framework.Core.ShareableFlags"},
                {{"WriteToSharedFolder", 0}, {"Character", 1}, {"MailItem", 2}});
