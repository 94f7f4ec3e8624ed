/*
 * Writes a scene down as text, so that two scenes can be compared as strings. SceneWriter goes
 * depth first from each root: first the object and its children's names, then its fields, its
 * components' fields and the children themselves. References are written as paths and not
 * followed, so objects that refer to each other cause no endless loop.
 */
#include "tests/SceneText.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

#include "engine/assets/Assets.h"
#include "engine/objects/Transform.h"

namespace {

class SceneWriter {
public:
    void Write(const GameObject& object) {
        // Leaves out the whole branch, as the children are reached only from here.
        if (object.GetHideFlags() == DoNotSave) return;
        lines << PathOf(object) << (object.IsActiveInHierarchy() ? "" : " sleeps") << "\n";
        // Names the children in their order, so a changed order shows in the text even where the
        // names are alike.
        lines << PathOf(object) << " holds";
        for (const Transform* child : object.GetTransform().GetChildren())
            if (child->GetGameObject().GetHideFlags() != DoNotSave) lines << " " << child->GetName();
        lines << "\n";
        WriteFields(object.GetType(), &object, PathOf(object));
        for (Component* component : object.GetComponents())
            WriteFields(component->GetType(), component, Mention(component));
        for (Transform* child : object.GetTransform().GetChildren()) Write(child->GetGameObject());
    }
    std::string GetText() const { return lines.str(); }

private:
    static std::vector<GameObject*> Siblings(const GameObject& object) {
        const Transform* parent = object.GetTransform().GetParent();
        if (!parent) return object.GetScene()->GetRoots();
        std::vector<GameObject*> siblings;
        for (Transform* child : parent->GetChildren()) siblings.push_back(&child->GetGameObject());
        return siblings;
    }
    // With its number among those of its name that saves keep.
    static std::string PathOf(const GameObject& object) {
        // Counts the namesakes that stand before the object. Among "ball", "box", "ball" the last
        // is "ball:1". Those that saves leave out don't count, or the numbers would change once a
        // scene is loaded without them.
        const std::vector<GameObject*> siblings = Siblings(object);
        const auto number =
            std::count_if(siblings.begin(), std::ranges::find(siblings, &object), [&](const GameObject* other) {
                return other->GetName() == object.GetName() && other->GetHideFlags() != DoNotSave;
            });
        std::string own = object.GetName() + ":" + std::to_string(number);
        return object.GetParent() ? PathOf(*object.GetParent()) + "/" + own : own;
    }

    // An object is left out when it, or any parent above it, is marked DoNotSave. What is neither
    // a component nor a game object has no such parents and is kept.
    static bool IsLeftOut(const Object& object) {
        const auto* component = As<Component>(const_cast<Object*>(&object));
        const auto* part = component ? &component->GetGameObject() : As<GameObject>(const_cast<Object*>(&object));
        while (part && part->GetHideFlags() != DoNotSave) part = part->GetParent();
        return part;
    }

    // What is left out is told as "none", just like an empty reference, because a loaded scene
    // can't refer to it. The order of the checks matters: textures go by name before their path is
    // asked for, and only what has no path is told by its place in the scene.
    static std::string Mention(const Object* object) {
        if (!object || IsLeftOut(*object)) return "none";
        std::string type(object->GetType().name.Simple());
        if (type == "Texture2D") return type + " " + object->GetName();  // the game's, or the saves' copy
        if (std::string path = Assets::GetPath(*object); !path.empty()) return path;
        if (&object->GetType() == &TypeOf<GameObject>())
            return PathOf(static_cast<const GameObject&>(*object));
        if (!object->GetType().Is(TypeOf<Component>())) return type + " " + object->GetName();
        const GameObject& owner = static_cast<const Component*>(object)->GetGameObject();
        // The index is the place among all components of the owner, not only those of this type: a
        // Draggable that comes third is "#Draggable2".
        auto index = std::ranges::find(owner.GetComponents(), object) - owner.GetComponents().begin();
        return PathOf(owner) + "#" + type + std::to_string(index);
    }

    void WriteFields(const Type& type, const void* owner, const std::string& name) {
        // Starts with the type's own fields and goes up through its bases, so inherited fields are
        // told as well.
        for (const Type* declaring = &type; declaring; declaring = declaring->Base())
            for (const Field& field : declaring->Details().fields)
                WriteValue(*field.type, const_cast<void*>(field.In(owner)),
                           name + "." + std::string(field.name));
    }

    // Sequences, records and structs are taken apart, with names that grow like "a.b[2].c", until
    // a value fits on one line.
    void WriteValue(const Type& type, void* value, const std::string& name) {
        if (type.sequence) return WriteElements(type, value, name);
        if (type.kind == Kind::Record || type.kind == Kind::Struct) return WriteFields(type, value, name);
        lines << name << " = ";
        if (type.kind == Kind::Reference) {
            lines << Mention(static_cast<AnyRef*>(value)->GetObject());
        } else if (type.kind == Kind::Text) {
            lines << std::quoted(static_cast<Text*>(value)->c_str());
        } else {
            WritePlain(type, value);
        }
        lines << "\n";
    }

    void WriteElements(const Type& type, void* value, const std::string& name) {
        const Sequence& sequence = *type.sequence;
        // None and empty both count 0, so they look the same in the text.
        std::size_t count = sequence.isNone(value) ? 0 : sequence.count(value);
        lines << name << " has " << count << "\n";
        for (std::size_t i = 0; i < count; ++i)
            WriteValue(*type.element, static_cast<std::byte*>(sequence.data(value)) + i * type.element->size,
                       name + "[" + std::to_string(i) + "]");
    }

    void WritePlain(const Type& type, const void* value) {
        // Goes through int, since a stream would write a byte as a character.
        if (type.size == 1) {
            lines << static_cast<int>(*static_cast<const std::uint8_t*>(value));
            return;
        }
        bool isOfFloats = type.kind == Kind::Float || type.kind == Kind::Vector2 ||
                          type.kind == Kind::Vector3 || type.kind == Kind::Quaternion ||
                          type.kind == Kind::Color;
        // Larger values are read in pieces of four bytes, so a Vector3 of 12 bytes becomes three
        // numbers with commas between.
        for (std::size_t i = 0; i < type.size / 4; ++i) {
            lines << (i ? ", " : "");
            if (isOfFloats)
                lines << static_cast<const float*>(value)[i] + 0.f;  // not -0
            else
                lines << static_cast<const int*>(value)[i];
        }
    }

    // The stream keeps its usual six digits: 0.12345678 is written as 0.123457, and smaller
    // differences don't show.
    std::ostringstream lines;
};

}  // namespace

// Roots are written in the scene's order, so the same roots in another order give another text.
std::string TextOf(const Scene& scene) {
    SceneWriter writer;
    for (GameObject* root : scene.GetRoots()) writer.Write(*root);
    return writer.GetText();
}
