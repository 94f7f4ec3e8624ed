/*
 * Boils the values of a scene's objects down to hashes, to be compared later with those of a
 * played room. Of walks the authored objects and lets a Teller write each kept field as bytes and
 * hash them; SumUp does the same for a single field, so that its result can be looked up with
 * Contain. Recognise finds the earlier numbers of objects by name, and Settle carries earlier sums
 * over for absent ones. Each entry starts with the sum of the name, on which Recognise and Settle
 * rely.
 */
#include "framework/rooms/AuthoredValues.h"

#include <algorithm>
#include <deque>

#include "engine/Log.h"
#include "engine/objects/Transform.h"
#include "engine/types/TextHash.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/SavedWorld.h"
#include "serializer/SerializationMappings.h"
#include "serializer/SerializationWriter.h"

namespace {

GameObject* PlaceOf(Object& object) {
    auto* component = As<Component>(&object);
    return component ? &component->GetGameObject() : As<GameObject>(&object);
}

// By this an object is known again among the parts of the same whole.
std::uint32_t SumUpName(const Object& part, std::uint32_t whole) {
    return HashText(part.GetType().name.full, HashText(part.GetName(), whole));
}

// The order counts: 2, 3 gives 31 * 33 + 3 = 1026, but 3, 2 gives 31 * 34 + 2 = 1056. An empty
// list gives 1.
std::uint32_t SumUpList(std::span<const std::uint32_t> list) {
    std::uint32_t sum = 1;
    for (std::uint32_t number : list) sum = 31 * sum + number;
    return sum;
}

// Writes values in a form that is the same in each run.
class Teller {
public:
    Teller(const SavedWorld& world, Object& subject)
        : world(world),
          subject(subject),
          owner(OwnerOf(subject)) {}

    // A pose is one within its parent.
    std::uint32_t SumUp(const Field& field) {
        // The field's id goes in first, so equal values in two fields get different sums. For a
        // transform the parent's number follows, and if the parent belongs to another owner, the
        // field gets no sum at all.
        try {
            writer.Clear();
            writer.WriteInt(field.id);
            const auto* transform = As<Transform>(&subject);
            const bool isOwn = !transform || TellReference(transform->GetParent());
            return isOwn && Tell(*field.type, field.In(&subject)) ? GetSum() : 0;
        } catch (const std::exception&) {  // a damaged text
            return 0;
        }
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
    // What has no form in saves comes back from the scene.
    bool TellReference(Object* object) {
        // Null and objects without a place count as assets here, so object is only followed in the
        // last line when it is set. A reference to something of another owner returns false, which
        // leaves the whole field without a sum.
        const GameObject* place = object ? PlaceOf(*object) : nullptr;
        const bool isAsset = !place || world.assets.IsTemplate(*place);
        const bool isSaved = object && SerializationMappings::GetObjectSerializer(object->GetType());
        writer.WriteUInt(isSaved ? world.NumberOf(isAsset && place ? place : object) : 0);
        return isAsset || OwnerOf(*object) == owner;
    }
    bool TellElements(const Type& type, void* value) {
        // The count goes before the elements, so that in nested lists 1 | 2, 3 differs from 1, 2 |
        // 3. A list that is none is told like an empty one.
        const std::size_t count = type.sequence->isNone(value) ? 0 : type.sequence->count(value);
        writer.WriteUInt(static_cast<std::uint32_t>(count));
        auto* element = count ? static_cast<std::byte*>(type.sequence->data(value)) : nullptr;
        for (std::size_t i = 0; i < count; ++i, element += type.element->size)
            if (!Tell(*type.element, element)) return false;
        return true;
    }
    bool TellRecord(const Type& type, void* value) {
        // The hook has to run before the fields are read, so that whatever it changes is in the
        // sum.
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
        // 0 stands for no sum, so a hash that comes out as 0 is raised to 1.
        return std::max(sum, 1u);
    }

    // Must stay declared before owner: members are initialised in this order, and OwnerOf already
    // uses world.
    const SavedWorld& world;
    Object& subject;
    const std::uint32_t owner;  // the toy or person that the subject is a part of
    SerializationWriter writer;
};

// Those of a record count one by one, wherever it lies within the object.
void ForEachPart(Field field, void* object, const std::function<void(const Field&)>& use) {
    if (field.type->kind != Kind::Record && field.type->kind != Kind::Struct) return use(field);
    if (field.type->beforeStore) field.type->beforeStore(field.In(object));
    for (const Type* type = field.type; type; type = type->Base())
        for (Field part : type->Details().fields) {
            if (part.keep == Keep::SceneOnly) continue;
            // The part is a copy, made to look like a direct field of the object: its offset
            // counts from the object's start, and its id takes in that of the outer field. Part 2
            // of field 4 gets 31 * 4 + 2 = 126, part 2 of field 5 gets 157.
            part.offset += field.offset;
            part.id = static_cast<std::int32_t>(31u * field.id + part.id);
            ForEachPart(part, object, use);
        }
}

}  // namespace

GameObject* AuthoredValues::WholeOf(Object& part) {
    GameObject* place = PlaceOf(part);
    return place == &part ? place->GetParent() : place;
}

void AuthoredValues::ForEachField(Object& object, const std::function<void(const Field&)>& use) {
    if (object.GetType().beforeStore) object.GetType().beforeStore(&object);
    for (const Type* type = &object.GetType(); type; type = type->Base()) {
        // For these two types even fields marked SceneOnly count, though such parts of a record
        // within them are still left out.
        const bool isAlwaysKept = type == &TypeOf<Transform>() || type == &TypeOf<GameObject>();
        for (const Field& field : type->Details().fields)
            if (isAlwaysKept || field.keep != Keep::SceneOnly) ForEachPart(field, &object, use);
    }
}

std::uint32_t AuthoredValues::SumUp(const SavedWorld& world, Object& object, const Field& field) {
    return Teller(world, object).SumUp(field);
}

AuthoredValues AuthoredValues::Of(const SavedWorld& world, const std::vector<Ref<Object>>& authored) {
    AuthoredValues values;
    for (const Ref<Object>& object : authored) {
        const std::uint32_t number = world.NumberOf(object);
        // Objects without a number can't be found again, so they get no entry.
        if (number == 0) continue;
        std::vector<std::uint32_t>& known = values.sums[number];
        known.push_back(SumUpName(*object, world.NumberOf(WholeOf(*object))));
        Teller teller(world, *object);
        ForEachField(*object, [&](const Field& field) {
            if (const std::uint32_t sum = teller.SumUp(field)) known.push_back(sum);
        });
    }
    return values;
}

// Living objects keep their new sums. An absent one keeps its new name sum but takes the earlier
// values: 70, 7, 8 with an earlier 60, 5 becomes 70, 5. If it had no earlier entry, it is dropped.
// The object passed as before must not be this one, as its lists are copied while these change.
void AuthoredValues::Settle(const AuthoredValues& before, const std::unordered_set<std::uint32_t>& living) {
    for (auto& [number, known] : sums) {
        if (living.contains(number)) continue;
        const auto earlier = before.sums.find(number);
        known.resize(earlier == before.sums.end() ? 0 : 1);
        if (!known.empty()) known.insert(known.end(), earlier->second.begin() + 1, earlier->second.end());
    }
    std::erase_if(sums, [](const auto& entry) { return entry.second.empty(); });
}

// Namesakes in their order.
AuthoredValues::Numbers AuthoredValues::Recognise(const std::vector<Ref<Object>>& authored) const {
    std::unordered_map<std::uint32_t, std::deque<std::uint32_t>> namesakes;
    // The map is sorted, so namesakes queue up by rising number: of 5 and 9, the first authored
    // object gets 5 and the second 9. No entry is empty here, since Of starts each with a name,
    // Read refuses a count of 0 and Settle erases empty ones.
    for (const auto& [number, known] : sums) namesakes[known.front()].push_back(number);
    Numbers numbers{{nullptr, 0}};
    for (const Ref<Object>& object : authored) {  // what is whole comes before its parts
        const auto whole = numbers.find(WholeOf(*object));
        // If the whole is new, its parts are too. Otherwise they are sought under the whole's
        // earlier number, which is part of their name sum.
        if (whole == numbers.end()) continue;
        auto& found = namesakes[SumUpName(*object, whole->second)];
        if (found.empty()) continue;
        numbers[object] = found.front();
        found.pop_front();
    }
    return numbers;
}

bool AuthoredValues::Contain(std::uint32_t number, std::uint32_t sum) const {
    const auto known = sums.find(number);
    return known != sums.end() && std::ranges::count(known->second, sum) > 0;
}

// Each number is followed by how many sums it has, and these. At the end stands a sum of all.
AuthoredValues AuthoredValues::Read(const FileSandbox& sandbox, const std::string& path) {
    AuthoredValues values;
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content) return values;
    try {
        SerializationReader reader(*content);
        const Array<std::uint32_t> list = reader.ReadUIntArrayField();
        std::span rest(list.data(), list.size());
        bool isWhole = !rest.empty() && SumUpList(rest.first(rest.size() - 1)) == rest.back();
        while (isWhole && rest.size() > 1) {
            // Behind the number and the count there must be room for the sums and the closing sum.
            // With 5 entries left, a count of 2 fits, while 3 would swallow the closing sum.
            isWhole = rest[1] > 0 && rest[1] < rest.size() - 2;
            if (!isWhole) break;
            const auto known = rest.subspan(2, rest[1]);
            values.sums[rest[0]].assign(known.begin(), known.end());
            rest = rest.subspan(2 + known.size());
        }
        if (!isWhole) throw std::runtime_error("it is damaged");
        return values;
    } catch (const std::exception& error) {
        Log::Warning("What " + path + " told of its scene is lost: " + error.what());
        return {};
    }
}

void AuthoredValues::Write(FileSandbox& sandbox, const std::string& path) const {
    Array<std::uint32_t> list;
    for (const auto& [number, known] : sums) {
        list.push_back(number);
        list.push_back(static_cast<std::uint32_t>(known.size()));
        list.insert(list.end(), known.begin(), known.end());
    }
    // Without any entries the file holds just the 1 that an empty list sums up to, which Read
    // accepts as whole.
    list.push_back(SumUpList({list.data(), list.size()}));
    SerializationWriter file;
    file.WriteUIntArray(list);
    sandbox.Write(path, file.GetBytes());
}
