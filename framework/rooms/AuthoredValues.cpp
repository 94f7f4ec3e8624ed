#include "framework/rooms/AuthoredValues.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/SavedWorld.h"
#include "serializer/SerializationWriter.h"

namespace {

GameObject* PlaceOf(Object& object) {
    auto* component = As<Component>(&object);
    return component ? &component->GetGameObject() : As<GameObject>(&object);
}

// Writes values in a form that is the same in each run.
class Teller {
public:
    explicit Teller(const SavedWorld& world) : world(world) {}

    void Begin(Object& object) {
        subject = &object;
        owner = OwnerOf(object);
    }
    // A pose is one within its parent.
    std::uint32_t SumUp(const Field& field) {
        try {
            writer.Clear();
            writer.WriteInt(field.id);
            const auto* transform = As<Transform>(subject);
            const bool isOwn = !transform || TellReference(transform->GetParent());
            return isOwn && Tell(*field.type, field.In(subject)) ? GetSum() : 0;
        } catch (const std::exception&) {  // a damaged text
            return 0;
        }
    }
    std::uint32_t SumUpPath() {
        writer.Clear();
        writer.WriteLong(subject->GetType().name.Id());
        for (const GameObject* place = PlaceOf(*subject); place; place = place->GetParent())
            writer.WriteString(Text(place->GetName()));
        return GetSum();
    }

private:
    std::uint32_t OwnerOf(Object& object) const {
        const GameObject* place = PlaceOf(object);
        return world.NumberOf(place ? place->GetComponentInParent<Draggable>(true) : nullptr);
    }
    // These tell whether all of it is the owner's.
    bool Tell(const Type& type, void* value) {
        if (IsFieldValue(type)) return writer.WriteValue(type, value), true;
        if (type.kind == Kind::Reference)
            return TellReference(static_cast<const AnyRef*>(value)->GetObject());
        if (type.sequence) return TellElements(type, value);
        return TellRecord(type, value);
    }
    bool TellReference(Object* object) {
        const GameObject* place = object ? PlaceOf(*object) : nullptr;
        if (!place || world.assets.IsTemplate(*place)) {  // an asset, or nothing
            writer.WriteString(object ? Text(object->GetName()) : Text());
            return true;
        }
        writer.WriteUInt(world.NumberOf(object));
        return OwnerOf(*object) == owner;
    }
    bool TellElements(const Type& type, void* value) {
        const std::size_t count = type.sequence->isNone(value) ? 0 : type.sequence->count(value);
        writer.WriteUInt(static_cast<std::uint32_t>(count));
        auto* element = count ? static_cast<std::byte*>(type.sequence->data(value)) : nullptr;
        for (std::size_t i = 0; i < count; ++i, element += type.element->size)
            if (!Tell(*type.element, element)) return false;
        return true;
    }
    bool TellRecord(const Type& type, void* value) {
        if (type.beforeStore) type.beforeStore(value);
        for (const Type* part = &type; part; part = part->Base())
            for (const Field& field : part->Details().fields)
                if (field.keep != Keep::SceneOnly && !Tell(*field.type, field.In(value))) return false;
        return true;
    }

    // Alike neighbours must not make up for each other, as they would in a plain sum.
    std::uint32_t GetSum() const {
        std::uint32_t sum = 2166136261;
        for (int i = 0; i < writer.Length(); ++i) sum = (sum ^ writer.GetBuffer()[i]) * 16777619;
        return std::max(sum, 1u);
    }

    const SavedWorld& world;
    Object* subject = nullptr;
    std::uint32_t owner = 0;  // the toy or person that the subject is a part of
    SerializationWriter writer;
};

// Those of a record count one by one, wherever it lies within the object.
void ForEachPart(Field field, void* object, const std::function<void(const Field&)>& use) {
    if (field.type->kind != Kind::Record && field.type->kind != Kind::Struct) return use(field);
    if (field.type->beforeStore) field.type->beforeStore(field.In(object));
    for (const Type* type = field.type; type; type = type->Base())
        for (Field part : type->Details().fields) {
            if (part.keep == Keep::SceneOnly) continue;
            part.offset += field.offset;
            part.id = static_cast<std::int32_t>(31u * field.id + part.id);
            ForEachPart(part, object, use);
        }
}

}  // namespace

void AuthoredValues::ForEachField(Object& object, const std::function<void(const Field&)>& use) {
    if (object.GetType().beforeStore) object.GetType().beforeStore(&object);
    for (const Type* type = &object.GetType(); type; type = type->Base()) {
        const bool isAlwaysKept = type == &TypeOf<Transform>() || type == &TypeOf<GameObject>();
        for (const Field& field : type->Details().fields)
            if (isAlwaysKept || field.keep != Keep::SceneOnly) ForEachPart(field, &object, use);
    }
}

std::uint32_t AuthoredValues::SumUp(const SavedWorld& world, Object& object, const Field& field) {
    Teller teller(world);
    teller.Begin(object);
    return teller.SumUp(field);
}

std::uint32_t AuthoredValues::SumUpPath(const SavedWorld& world, Object& object) {
    Teller teller(world);
    teller.Begin(object);
    return teller.SumUpPath();
}

AuthoredValues AuthoredValues::Of(const SavedWorld& world, const std::vector<Ref<Object>>& authored) {
    AuthoredValues values;
    Teller teller(world);
    for (const Ref<Object>& object : authored) {
        const std::uint32_t number = world.NumberOf(object);
        if (number == 0) continue;
        std::vector<std::uint32_t>& known = values.sums[number];
        teller.Begin(*object);
        known.push_back(teller.SumUpPath());
        ForEachField(*object, [&](const Field& field) {
            if (const std::uint32_t sum = teller.SumUp(field)) known.push_back(sum);
        });
    }
    return values;
}

void AuthoredValues::Remember(const AuthoredValues& before, const std::unordered_set<std::uint32_t>& living) {
    const std::unordered_set<std::uint32_t> authored = ListPaths();
    for (const auto& [number, known] : before.sums)
        if (!living.contains(number) && authored.contains(known.front())) sums[number] = known;
}

std::unordered_set<std::uint32_t> AuthoredValues::ListPaths(
    const std::unordered_set<std::uint32_t>& without) const {
    std::unordered_set<std::uint32_t> paths;
    for (const auto& [number, known] : sums)
        if (!without.contains(number)) paths.insert(known.front());
    return paths;
}

bool AuthoredValues::Agree(const AuthoredValues& others, std::uint32_t number) const {
    const auto known = sums.find(number), other = others.sums.find(number);
    return known == sums.end() || other == others.sums.end() || known->second == other->second;
}

bool AuthoredValues::Contain(std::uint32_t number, std::uint32_t sum) const {
    const auto known = sums.find(number);
    return known != sums.end() && std::ranges::count(known->second, sum) > 0;
}

// Each number is followed by how many sums it has, and these. What is damaged is known no more.
AuthoredValues AuthoredValues::Read(const FileSandbox& sandbox, const std::string& path) {
    AuthoredValues values;
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content) return values;
    try {
        SerializationReader reader(*content);
        const Array<std::uint32_t> list = reader.ReadUIntArrayField();
        for (std::size_t i = 0; i + 1 < list.size();) {
            const std::size_t first = i + 2, count = list[i + 1];
            if (count == 0 || count > list.size() - first) break;
            values.sums[list[i]].assign(list.begin() + first, list.begin() + first + count);
            i = first + count;
        }
    } catch (const std::exception& error) {
        Log::Warning("What " + path + " told of its scene is lost: " + error.what());
    }
    return values;
}

void AuthoredValues::Write(FileSandbox& sandbox, const std::string& path) const {
    Array<std::uint32_t> list;
    for (const auto& [number, known] : sums) {
        list.push_back(number);
        list.push_back(static_cast<std::uint32_t>(known.size()));
        list.insert(list.end(), known.begin(), known.end());
    }
    SerializationWriter file;
    file.WriteUIntArray(list);
    sandbox.Write(path, file.GetBytes());
}
