#pragma once
#include "engine/objects/Transform.h"
#include "engine/physics/Collider2D.h"
#include "framework/events/Interogation.h"

class IBlocker;
class SortingGroup;

using Blockers = std::vector<IBlocker*>;

// A component that can be touched or dropped onto, and that may hide what lies behind it.
class IBlocker {
public:
    virtual ~IBlocker() = default;
    virtual SortingGroup* GetSortingGroup() const = 0;
    virtual Collider2D* GetCollider() const = 0;
    virtual bool CanBlock(IBlocker& behind) { return shouldBlockInputBehind.AllTrue(&behind); }
    virtual bool CanBeBlockedBy(const Blockers& inFront) { return canBeBlocked.AllTrue(inFront); }
    virtual bool IsValidBlocker() const = 0;

    Interogation<IBlocker*> shouldBlockInputBehind;
    Interogation<const Blockers&> canBeBlocked;

protected:
    static void Swap(Ref<Collider2D>& current, Collider2D* next);  // off with the old one, on with the new
};

struct BlockerHits {
    Blockers blockers;                   // each once, in the order found
    std::vector<Collider2D*> colliders;  // all that led to one
};

class IBlockerExtensions {
public:
    static BlockerHits PointCastForBlockers(Vector2 point, int layerMask);
    static BlockerHits CircleCastForBlockers(Vector2 center, float radius, int layerMask);
    static BlockerHits BoxCastForBlockers(Vector2 center, Vector2 size, float angle, int layerMask);
    static BlockerHits CastColliderForBlockers(const Collider2D* collider, int layerMask);

    // Front to back, without those that lie hidden. Each comes with the other blockers of its object, of
    // which only those of the wanted kind count.
    template <class T = IBlocker>
    static std::vector<T*> GetSortedBlockers(const Blockers& blockers) {
        std::vector<T*> sorted;
        for (GameObject* object : GetSortedObjects(
                 blockers, [](const GameObject& object) -> bool { return object.GetComponent<T>(); }))
            for (T* wanted : object->GetComponents<T>()) sorted.push_back(wanted);
        return sorted;
    }

private:
    static std::vector<GameObject*> GetSortedObjects(const Blockers& blockers,
                                                     bool (*isWanted)(const GameObject&));
};
