/*
 * Copies objects with all they hold, and matches one scene with another and completes it. A copy
 * is made in passes: first all the new objects, each noted in Twins beside its original, then
 * their fields. A reference to something copied can so be turned to its twin, whichever of the two
 * was made first. FinishLoading comes after the fields, because the afterLoad steps need them
 * filled.
 */
#include "engine/objects/Copy.h"

#include <algorithm>
#include <deque>
#include <unordered_map>
#include <unordered_set>

#include "engine/Log.h"
#include "engine/objects/Lifecycle.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

namespace {

// Pairs two trees by name, level by level, and goes down only below a pair. What finds no partner
// lands in lost or moved with its children unvisited, ready for another round.
class Matcher {
public:
    using Siblings = std::vector<GameObject*>;

    void Match(const Siblings& originals, const Siblings& objects, Siblings& lost, Siblings& moved) {
        // The keys only view the names, so no object may be renamed while this map lives.
        std::unordered_map<std::string_view, std::deque<GameObject*>> byName;
        for (GameObject* object : objects) byName[object->GetName()].push_back(object);
        // Namesakes pair up in their order. Originals A, A, B against objects A, C: the first A
        // finds its partner, the second A and B are lost, and C is moved.
        for (GameObject* original : originals) {
            auto& namesakes = byName[original->GetName()];
            if (namesakes.empty()) {
                lost.push_back(original);
                continue;
            }
            GameObject* object = namesakes.front();
            namesakes.pop_front();
            matches.emplace_back(original, object);
            Match(ChildrenOf(*original), ChildrenOf(*object), lost, moved);
        }
        // The order between different names is that of the hash map, so nothing may depend on it.
        for (auto& [name, rest] : byName) moved.insert(moved.end(), rest.begin(), rest.end());
    }

    Matches matches;

private:
    static Siblings ChildrenOf(const GameObject& object) {
        Siblings children;
        for (Transform* child : object.GetTransform().GetChildren())
            children.push_back(&child->GetGameObject());
        return children;
    }
};

// Makes or finds copies, notes them as pairs, and then fills their fields. The twins come from the
// caller and may already hold matches from elsewhere; pairs holds just what this Copier has to
// fill.
class Copier {
public:
    explicit Copier(Twins& twins) : twins(twins) {}

    GameObject& CopyHierarchy(GameObject& original) {
        GameObject& copy = MakeAlike(original, nullptr);
        CopyAllFields();
        return copy;
    }
    Object& CopyAsset(Object& original) {
        Object& copy = *Objects::Make(original.GetType());
        copy.SetName(original.GetName());
        Pair(original, copy);
        CopyAllFields();
        return copy;
    }

    using IsWanted = std::function<bool(Component& original)>;
    // The twins must already hold the matched objects. Components are completed and missing
    // objects made before any field is copied, since a field may refer to either. missing should
    // name just the tops of what is absent, as MakeAlike brings their children along.
    void Complete(const Scene& from, Scene& to, const IsWanted& isWanted,
                  std::span<GameObject* const> missing) {
        for (GameObject* root : from.GetRoots())
            for (GameObject* original : root->GetHierarchy())
                if (auto* twin = FindTwin(original)) CompleteObject(*original, *twin, isWanted);
        for (GameObject* original : missing) MakeMissing(*original, to);
        CopyAllFields();
        for (GameObject* original : missing) {
            // Where the parent has no twin, the copy hangs below a farther one or none, and the
            // same local pose would put it elsewhere. It gets the original's world position
            // instead, and no sibling index, which would mean nothing among other siblings.
            const Transform& place = original->GetTransform();
            Transform& copy = FindTwin(original)->GetTransform();
            if (!place.GetParent() || FindTwin(place.GetParent()))
                copy.SetSiblingIndex(place.GetSiblingIndex());
            else
                copy.SetPosition(place.GetPosition());
        }
        // Components that keep their fields are visited last: a reference that was empty may have
        // a target now.
        for (auto [original, copy] : pairs) wanted.insert(original);
        if (!wanted.empty())
            for (auto [original, copy] : kept) FillReferences(original->GetType(), original, copy);
        // Objects are left out, since FinishLoading would go on to their components and finish
        // those twice.
        for (auto [original, copy] : pairs)
            if (As<Component>(copy)) FinishLoading(*copy);
    }

    void CopyWanted(std::span<const FieldCopy> wanted) {
        // A component with several wanted fields is finished once, after the last of them.
        std::unordered_set<Object*> changed;
        for (const auto& [field, from, to] : wanted) {
            CopyValue(*field.type, field.In(from), field.In(to));
            if (As<Component>(to)) changed.insert(to);
        }
        for (Object* object : changed) FinishLoading(*object);
    }

private:
    // The cast is not checked: it relies on twins being of the same kind.
    template <class T>
    T* FindTwin(const T* original) const {
        const auto twin = twins.find(original);
        return twin == twins.end() ? nullptr : static_cast<T*>(twin->second);
    }

    void CompleteObject(GameObject& original, GameObject& object, const IsWanted& isWanted) {
        // place counts just the components that have or get a twin. If the original has A, B, C
        // and B is neither wanted nor there, A goes to 0 and C to 1.
        for (std::size_t place = 0; Component * component : original.GetComponents()) {
            Component* copy = FindTwin(component);
            if (isWanted(*component)) {
                if (!copy) copy = &object.AddComponent(component->GetType());
                Pair(*component, *copy);
            } else if (copy) {
                kept.emplace_back(component, copy);
            } else {
                continue;
            }
            object.SetComponentIndex(*copy, place++);
        }
    }

    // Below the nearest of those who held the original.
    void MakeMissing(GameObject& original, Scene& to) {
        GameObject *above = original.GetParent(), *parent = nullptr;
        for (; above && !parent; above = above->GetParent()) parent = FindTwin(above);
        GameObject& copy = MakeAlike(original, parent ? &parent->GetTransform() : nullptr);
        // Without a parent it was made backstage, and has to be brought into the scene.
        if (!parent) to.Take(copy);
    }

    void Pair(Object& original, Object& copy) {
        // The qualified call takes the original's own flags; the override in Component would mix
        // in those of its object.
        copy.SetHideFlags(original.Object::GetHideFlags());
        // An entry that is already there stays, so a component that had its twin is merely queued
        // for its fields.
        twins.emplace(&original, &copy);
        pairs.emplace_back(&original, &copy);
    }

    GameObject& MakeAlike(GameObject& original, Transform* parent) {
        GameObject& copy = parent ? GameObject::Make(original.GetName(), *parent)
                                  : GameObject::Make(original.GetName(), &Scene::Backstage());
        Pair(original, copy);
        for (Component* component : original.GetComponents()) {
            const Type& type = component->GetType();
            // A new object already has its Transform, so that one is paired and not added.
            Pair(*component, &type == &TypeOf<Transform>() ? copy.GetTransform() : copy.AddComponent(type));
        }
        for (Transform* child : original.GetTransform().GetChildren())
            if (!FindTwin(&child->GetGameObject())) MakeAlike(child->GetGameObject(), &copy.GetTransform());
        return copy;
    }

    void CopyAllFields() {
        // Goes through pairs and not twins: matches that came from the caller keep their fields.
        for (auto [original, copy] : pairs)
            Guarded(original, [&] { CopyFields(original->GetType(), original, copy); });
    }

    void CopyFields(const Type& type, void* from, void* to) {
        if (type.beforeStore) type.beforeStore(from);
        for (const Type* owner = &type; owner; owner = owner->Base())
            for (const Field& field : owner->Details().fields)
                CopyValue(*field.type, field.In(from), field.In(to));
    }

    // References are turned to twins, sequences whose elements may hold references go element by
    // element, described types field by field, and the rest is assigned whole. A record without
    // base or fields counts as such a plain value. The comparisons rest on the order of Kind.
    void CopyValue(const Type& type, void* from, void* to) {
        bool isDescribed = type.kind >= Kind::Record && (type.Base() || !type.Details().fields.empty());
        if (type.kind == Kind::Reference) {
            CopyReference(*static_cast<AnyRef*>(from), *static_cast<AnyRef*>(to));
        } else if (type.sequence && type.element->kind >= Kind::Reference) {
            CopyElements(type, from, to);
        } else if (isDescribed) {
            CopyFields(type, from, to);
        } else if (type.assign) {
            type.assign(to, from);
        }
    }

    void CopyReference(const AnyRef& from, AnyRef& to) {
        // What has no twin, such as an object outside the copied hierarchy, is shared with the
        // original.
        auto twin = twins.find(from.GetObject());
        to = twin == twins.end() ? from : AnyRef(twin->second);
    }

    // Where the original refers to something that was copied, and the other to nothing.
    void FillReferences(const Type& type, void* from, void* to) {
        if (type.kind == Kind::Reference) {
            auto &original = *static_cast<AnyRef*>(from), &other = *static_cast<AnyRef*>(to);
            if (wanted.contains(original.GetObject()) && !other.GetObject()) CopyReference(original, other);
        } else if (type.sequence && type.element->kind >= Kind::Reference) {
            const std::size_t count = type.sequence->count(from), size = type.element->size;
            // Elements correspond by place alone, so lists of different lengths are left as they
            // are.
            if (count == 0 || type.sequence->count(to) != count) return;
            auto *source = static_cast<std::byte*>(type.sequence->data(from)),
                 *target = static_cast<std::byte*>(type.sequence->data(to));
            for (std::size_t i = 0; i < count; ++i)
                FillReferences(*type.element, source + i * size, target + i * size);
        } else if (type.kind >= Kind::Record) {
            for (const Type* owner = &type; owner; owner = owner->Base())
                for (const Field& field : owner->Details().fields)
                    FillReferences(*field.type, field.In(from), field.In(to));
        }
    }

    void CopyElements(const Type& type, void* from, void* to) {
        const Sequence& sequence = *type.sequence;
        // None is not the same as empty, and the copy keeps the difference.
        if (sequence.isNone(from)) return sequence.setNone(to);
        std::size_t count = sequence.count(from), size = type.element->size;
        // Before data is asked for, since the target's elements are only there afterwards.
        sequence.renew(to, count);
        if (count == 0) return;
        auto *source = static_cast<std::byte*>(sequence.data(from)),
             *target = static_cast<std::byte*>(sequence.data(to));
        for (std::size_t i = 0; i < count; ++i)
            CopyValue(*type.element, source + i * size, target + i * size);
    }

    // Must outlive the Copier, which adds to it.
    Twins& twins;
    std::vector<std::pair<Object*, Object*>> pairs;
    std::vector<std::pair<Component*, Component*>> kept;  // in them, whose fields stay
    std::unordered_set<const Object*> wanted;             // what was copied for them
};

// Works from the inside out: elements, then fields, then the value's own afterLoad, which can
// therefore rely on finished parts.
void FinishValue(const Type& type, void* value) {
    if (type.kind < Kind::Record) return;
    if (type.sequence && !type.sequence->isNone(value)) {
        std::size_t count = type.sequence->count(value);
        auto* element = count ? static_cast<std::byte*>(type.sequence->data(value)) : nullptr;
        for (; count > 0; --count, element += type.element->size) FinishValue(*type.element, element);
    }
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields) FinishValue(*field.type, field.In(value));
    if (type.afterLoad) type.afterLoad(value);
}

// The copy has no parent at this point, so the original's world pose can be written as its local
// one.
void KeepWorldPose(const Transform& original, Transform& copy) {
    if (!original.GetParent()) return;  // its own pose, to the last bit
    copy.SetLocalPosition(original.GetPosition());
    copy.SetLocalRotation(original.GetRotation());
    copy.SetLocalScale(original.GetLossyScale());
}

}  // namespace

// A component brings its whole object along, and the result is the twin of what was handed in, not
// always the top of the copy.
Object& CopyObject(Object& original, Transform* parent) {
    Twins twins;
    Copier copier(twins);
    auto* component = As<Component>(&original);
    GameObject* object = component ? &component->GetGameObject() : As<GameObject>(&original);
    Object& top = object ? copier.CopyHierarchy(*object) : copier.CopyAsset(original);
    Object& twin = *twins.at(&original);  // before its hooks run: they may end it
    top.SetName(top.GetName() + "(Clone)");
    // Still backstage: the copy is finished before it gets its parent or its scene.
    FinishLoading(top);
    // An asset has no place in a scene, so parent means nothing for it.
    if (!object) return twin;

    Transform& transform = static_cast<GameObject&>(top).GetTransform();
    if (parent) {
        transform.SetParent(parent, false);
    } else {
        KeepWorldPose(object->GetTransform(), transform);
        Scene::GetActive().Take(static_cast<GameObject&>(top));
    }
    return twin;
}

// The second round pairs leftovers from all levels by name, and so finds what changed its parent:
// a Sword that was below A and is now below B is lost under one, moved under the other, and
// matched here.
Matches MatchObjects(const Scene& from, const Scene& to) {
    Matcher matcher;
    Matcher::Siblings lost, moved, gone, others;
    matcher.Match(from.GetRoots(), to.GetRoots(), lost, moved);
    matcher.Match(lost, moved, gone, others);
    return std::move(matcher.matches);
}

void CompleteScene(const Scene& from, Scene& to, Twins& twins,
                   const std::function<bool(Component& original)>& isWanted,
                   std::span<GameObject* const> missing) {
    Copier(twins).Complete(from, to, isWanted, missing);
}

// Makes no objects; the twins serve only to redirect references in the copied fields.
void CopyFields(std::span<const FieldCopy> wanted, Twins& twins) { Copier(twins).CopyWanted(wanted); }

// Goes down the hierarchy: the object itself, its components, then its children. For a component
// or an asset it ends after the first step.
void FinishLoading(Object& object) {
    Guarded(&object, [&] { FinishValue(object.GetType(), &object); });
    auto* top = As<GameObject>(&object);
    if (!top) return;
    for (Component* component : top->GetComponents()) FinishLoading(*component);
    for (Transform* child : top->GetTransform().GetChildren()) FinishLoading(child->GetGameObject());
}
