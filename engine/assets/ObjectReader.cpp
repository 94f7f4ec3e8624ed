/*
 * Builds game objects from parsed records in two passes. Dress walks a record, applies its
 * template first and then its members, making children and components and queueing each
 * component's record in parts. SetFields works through that queue later, so a reference can reach
 * an object that is written further down. A template is read by a nested ObjectReader, which
 * shares the parsed files and sets its own fields before the user's record goes on. Find turns
 * references into objects and may search tops, so tops must be filled before component fields are
 * set.
 */
#include "engine/assets/ObjectReader.h"

#include <filesystem>
#include <stdexcept>

#include "engine/assets/Assets.h"
#include "engine/assets/Reference.h"
#include "engine/objects/Component.h"
#include "engine/objects/RectTransform.h"
#include "engine/objects/Scene.h"
#include "engine/physics/Layers.h"
#include "engine/types/Types.h"

namespace {

// What an object's record may say beside its components.
struct Shorthand {
    std::string_view key, field;
    bool isOfTransform = false;
};
// Keys that stand for one described field each. They are set at once while the object is dressed,
// not queued like the components.
constexpr Shorthand Shorthands[] = {
    {"name", "name"},
    {"active", "active"},
    {"tag", "tag"},
    {"layer", "layer"},
    {"static", "isStatic"},
    {"position", "localPosition", true},
    {"angle", "localRotation", true},
    {"scale", "localScale", true},
};

[[noreturn]] void Missing(const std::string& what) { throw std::invalid_argument("There is no " + what); }

const Type& ComponentType(const std::string& name) {
    const Type* type = Types::Find(name);
    if (!type || !type->Is(TypeOf<Component>()))
        Missing("component of the type " + name + " among the registered types");
    return *type;
}

// Derived types do not match. The index goes down only at a match: with index 1 the first match is
// passed over and the second is returned.
Component* FindExact(const GameObject& object, const Type& type, int index) {
    for (Component* component : object.GetComponents())
        if (&component->GetType() == &type && index-- == 0) return component;
    return nullptr;
}

}  // namespace

// A nested reader shares its user's map, so each template is parsed once. The lambda keeps this,
// so a copied or moved reader would still search through the old one.
ObjectReader::ObjectReader(std::string path, const ObjectReader* user)
    : path(std::move(path)),
      user(user),
      templates(user ? user->templates : std::make_shared<std::map<std::string, WrittenValue>>()),
      fields(this->path, [this](auto&... mention) { return Find(mention...); }) {}

void ObjectReader::AddObject(const WrittenValue& written, Scene& scene) {
    GameObject& made = GameObject::Make("", &scene);
    Dress(made, written);
    tops.push_back(&made.GetTransform());  // not before: a panel gets another one
}

void ObjectReader::ReadTemplate(const WrittenValue& written, GameObject& top) {
    // "lamps/Desk.json" gives the name "Desk" until a "name" in the record replaces it.
    top.SetName(std::filesystem::path(path).stem());
    Dress(top, written);
    tops = {&top.GetTransform()};
    // The whole queue is done before the user's record goes on, so what the user writes lands on
    // top of the template's values.
    SetFields(parts.size());
}

void ObjectReader::Dress(GameObject& object, const WrittenValue& written) {
    const WrittenValue* used = written.Find("template");
    // True also when no template is mentioned. After a failed template the other members are still
    // read.
    const bool isWhole = !used || fields.Try(*used, object, [&] { ApplyTemplate(object, used->GetText()); });
    // The outer Try catches a value that is no record, the inner one keeps a bad member from
    // stopping those after it.
    fields.Try(written, object, [&] {
        for (const WrittenValue& member : written.GetMembers())
            if (isWhole || member.name != "overrides")  // there is nothing to override then
                fields.Try(member, object, [&] { ReadMember(object, member); });
    });
}

void ObjectReader::ApplyTemplate(GameObject& object, const std::string& templatePath) {
    // If a.json uses b.json and that uses a.json, the walk up the users meets a.json again and
    // stops before it is read without end.
    for (const ObjectReader* reader = this; reader; reader = reader->user)
        if (reader->path == templatePath) throw std::invalid_argument(templatePath + " contains itself");
    auto known = templates->find(templatePath);
    // A std::map leaves its elements where they are, so records already in use stay valid while
    // nested templates add more.
    if (known == templates->end())
        known = templates->emplace(templatePath, WrittenValue::Read(templatePath)).first;
    std::string name = object.GetName();
    ObjectReader(templatePath, this).ReadTemplate(known->second, object);
    if (!name.empty()) object.SetName(name);  // a template that builds on another keeps its own
}

void ObjectReader::ReadMember(GameObject& object, const WrittenValue& member) {
    // A layer written as a number goes on to the table and is set like any field.
    if (member.name == "layer" && member.Is(WrittenValue::Kind::Text)) {
        object.layer = Layers::Get(member.text);
        return;
    }
    auto shorthand = std::ranges::find(Shorthands, member.name, &Shorthand::key);
    if (shorthand != std::end(Shorthands)) {
        Object& owner = shorthand->isOfTransform ? static_cast<Object&>(object.GetTransform()) : object;
        bool isOnPage = member.name == "position" && As<RectTransform>(&owner);
        fields.ReadField(member, isOnPage ? "anchoredPosition" : shorthand->field, owner);
    } else if (member.name == "children") {
        for (const WrittenValue& child : member.GetList())
            Dress(GameObject::Make("", object.GetTransform()), child);
    } else if (member.name == "overrides") {
        // The value is a record like that of any object, so it may also add components and
        // children to the one it names.
        for (const WrittenValue& override : member.GetMembers())
            fields.Try(override, object, [&] {
                Transform* found = object.GetTransform().Find(override.name);
                if (!found) Missing(override.name + " in the template");
                Dress(found->GetGameObject(), override);
            });
    } else if (member.name != "template") {
        AddComponents(object, member);
    }
}

// A template may have brought some of them along: then the fields are set on those.
void ObjectReader::AddComponents(GameObject& object, const WrittenValue& written) {
    const Type& type = ComponentType(written.name);
    auto add = [&](const WrittenValue& record, int index) {
        Component* present = FindExact(object, type, index);
        // Only a pointer to the record is kept, so the written value must outlive the last
        // SetFields.
        parts.push_back({&record, present ? present : &object.AddComponent(type)});
    };
    // A single record means the first component of the type. A list goes by position: where the
    // template brought one, a list of two sets that one and adds a second.
    if (!written.Is(WrittenValue::Kind::List)) return add(written, 0);
    for (int index = 0; const WrittenValue& record : written.parts) add(record, index++);
}

// Goes on where the last call stopped. With 250 parts and 100 at a time, three calls set 100, 100
// and 50, and the fourth returns false. A part whose component is gone still counts.
bool ObjectReader::SetFields(std::size_t most) {
    const std::size_t first = partsSet;
    while (partsSet < parts.size() && partsSet - first < most) {
        const Part& part = parts[partsSet++];
        if (part.component) fields.ReadFields(*part.written, *part.component);
    }
    return partsSet > first;
}

Object* ObjectReader::Find(const std::string& text, const Type& wanted, Object& mentionedBy) const {
    Reference reference(text);
    if (Assets::IsPath(reference.object)) return &Assets::Get(text, wanted);
    auto* component = As<Component>(&mentionedBy);
    Transform& from =
        component ? component->GetTransform() : static_cast<GameObject&>(mentionedBy).GetTransform();
    // "#Light[1]" has no object name, so it stays at the object that mentions it.
    Transform* found = reference.object.empty() ? &from : FindObject(reference.object, from);
    if (!found) Missing(std::string(reference.object));
    return &reference.In(found->GetGameObject(), wanted);
}

// The nearest counts: below the one that mentions it, then beside it, then beside its parent, and so on.
Transform* ObjectReader::FindObject(std::string_view name, Transform& from) const {
    // The climb ends at the first top, since above the top of a template lie objects of its user.
    for (Transform* scope = &from; scope; scope = scope == tops.front() ? nullptr : scope->GetParent())
        if (Transform* found = scope->Find(name)) return found;
    return Transform::Find(tops, name);
}
