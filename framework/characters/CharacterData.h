#pragma once
#include <map>

#include "engine/assets/DataAsset.h"
#include "engine/drawing/Material.h"
#include "engine/objects/Transform.h"
#include "framework/characters/CharacterKinds.h"

class AudioClip;
class Socket;
class Sprite;
class SpriteRenderer;

// A kind of character: how its parts lie when it stands and when it sits, its pictures, and its voice.
class CharacterData : public DataAsset {
public:
    struct ValuePosition {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterData+ValuePosition"};
        static void Describe(Description<ValuePosition>& type);
        void Apply(Transform& part) const;

        Vector2 position;
    };
    struct ValueCollider {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterData+ValueCollider"};
        static void Describe(Description<ValueCollider>& type);
        void Apply(Transform& part) const;

        Vector2 position;
        float rotation = 0;
        Vector2 center, size;  // of the collider; the size of a circle is its radius
    };
    struct StateSprites {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterData+StateSprites"};
        static void Describe(Description<StateSprites>& type);
        void Apply(SpriteRenderer* arm, SpriteRenderer* leg) const;

        Ref<Sprite> state1, state2;  // of arm and leg; of underwear, standing and sitting
    };
    using Parts = std::map<std::string, Ref<Transform>, std::less<>>;
    using Names = std::vector<std::string_view>;

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterData"};
    static void Describe(Description<CharacterData>& type);

    // The first part of each name below the root, without what lies in one of the sockets.
    static Parts LoadStateTargets(const Transform& root, Names positions, Names colliders,
                                  const std::vector<Socket*>& excludeIfChildOfSockets);

    // There is no pose for sleeping: it changes nothing.
    void Load(const Parts& parts, CharacterState state) const { Load(parts, state, {}, {}); }
    void LoadWithBlacklist(const Parts& parts, CharacterState state, const Names& blacklist) const {
        Load(parts, state, blacklist, {});
    }
    void LoadWithWhitelist(const Parts& parts, CharacterState state, const Names& whitelist) const {
        Load(parts, state, {}, whitelist);
    }
    void LoadSprites(SpriteRenderer* arm, SpriteRenderer* leg, CharacterState state) const;
    int GetMenuCategory() const;

    CharacterGender gender = CharacterGender::Male;
    CharacterAge age = CharacterAge::Adult;
    float bodyScale = 1, headScale = 1, nonUniformBodyY = 0;  // only stored
    Array<Ref<AudioClip>> emotionsAudio;                      // by the number of the emotion
    StateSprites standingSprites, sittingSprites, underwearSprites;
    Ref<Material> skin;

private:
    void Load(const Parts& parts, CharacterState state, const Names& blacklist, const Names& whitelist) const;

    Array<Text> standingPositionsKeys, sittingPositionsKeys, standingCollidersKeys, sittingCollidersKeys;
    Array<ValuePosition> standingPositionsValues, sittingPositionsValues;
    Array<ValueCollider> standingCollidersValues, sittingCollidersValues;
};
