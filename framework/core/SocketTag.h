#pragma once
#include "engine/assets/DataAsset.h"

// A named mark. Two assets of one name are the same tag; their hash codes differ, so never hash them.
template <class Tag>
class NamedTag : public DataAsset {
public:
    friend bool operator==(const Tag& a, const Tag& b) { return a.GetName() == b.GetName(); }
};

// Tells what a socket is for: eating, cooking, wearing, throwing away.
class SocketTag final : public NamedTag<SocketTag> {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.SocketTag"};
    static void Describe(Description<SocketTag>& type) {
        type.Extends<DataAsset>()
            .SceneOnly("isStand", &SocketTag::isStand)
            .SceneOnly("isHook", &SocketTag::isHook);
    }

    bool isHook = false;   // things hang there
    bool isStand = false;  // things stand there: they don't hang or float, and nobody wears them
};

class KeyTag final : public NamedTag<KeyTag> {
public:
    static constexpr TypeName Stored{"Core", "KeyTag"};
    static void Describe(Description<KeyTag>& type) { type.Extends<DataAsset>(); }
};

// The tags that code asks for by name.
class SocketTagValues : public DataAsset {
public:
    struct SocketTagModule {
        static constexpr TypeName Stored{"Core", "SocketTagValues+SocketTagModule"};
        static void Describe(Description<SocketTagModule>& type);

        Text Key = None;
        Ref<SocketTag> Value;
    };

    static constexpr TypeName Stored{"Core", "SocketTagValues"};
    static void Describe(Description<SocketTagValues>& type) {
        type.Extends<DataAsset>().Saved("tags", &SocketTagValues::tags);
    }

    static SocketTag* GetSocketTag(std::string_view key);

    List<SocketTagModule> tags;
};

// Missing tags equal nothing.
inline bool IsSameTag(const SocketTag* a, const SocketTag* b) { return a && b && *a == *b; }
// Exactly, or as a part of the tag's name in lower case; the given name is not lowered.
bool HasName(const SocketTag* tag, std::string_view name, bool exactComparison);
