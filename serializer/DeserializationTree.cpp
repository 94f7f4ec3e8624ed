/*
 * Rebuilds objects from a buffer of records, each a head with identifier, type and length before
 * its body. ReadHeaders indexes the records without making anything. Objects are then asked for by
 * identifier or type, and Load makes each one and fills its fields, which may in turn ask for
 * others. What lies too deep waits in unread; what came too early waits in tooEarly and then
 * ready, until the outermost request empties both queues. ForEachRecord and RemoveObjects walk the
 * same layout without making objects.
 */
#include "serializer/DeserializationTree.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/objects/Lifecycle.h"
#include "serializer/ObjectIdentifierManager.h"

namespace {

// The file decides what refers to what, but not how much of the stack that takes.
constexpr int DeepestLoad = 64;

// Four bytes of identifier, eight of type and four of length. The position in RecordHead is not
// stored in the file.
constexpr int HeadSize = 16;
struct RecordHead {
    int position;
    std::uint32_t runtimeIdentifier;
    std::int64_t typeId;
    std::int32_t length;
};

// Calls `visit` for each record from the reader's position on, with the reader at its body. False where one
// does not fit, for whatever lies behind can't be found, and where there are fewer than were counted.
template <class Visit>
bool VisitRecords(SerializationReader& reader, std::uint32_t count, Visit&& visit) {
    while (reader.GetPosition() < reader.Length()) {
        if (reader.Length() - reader.GetPosition() < HeadSize) return false;
        // Braces evaluate from left to right, so the position is taken before the reads move it.
        RecordHead head{reader.GetPosition(), reader.ReadUInt(), reader.ReadLong(), reader.ReadInt()};
        int start = reader.GetPosition();
        // Comparing with what is left avoids the overflow that start + length could have with a
        // huge length.
        if (head.length < 0 || head.length > reader.Length() - start) return false;
        visit(head);
        reader.SetPosition(start + head.length);
        // The count stops at 0, so surplus records do no harm: a count of 2 with three records
        // succeeds, with one record it fails.
        if (count > 0) --count;
    }
    return count == 0;
}

bool HasCount(const SerializationReader& reader) { return reader.Length() - reader.GetPosition() >= 4; }

}  // namespace

// While one lives, the reader is in the body of a record. Then it goes on where it was.
class DeserializationTree::Visit {
public:
    // Members are set up in the order of their declaration, so the outer record and position are
    // kept before the reader is moved into this body.
    Visit(DeserializationTree& tree, ObjectDeserializeData& record)
        : tree(tree),
          outer(tree.current),
          outerPosition(tree.reader.GetPosition()),
          body(tree.reader, record.end) {
        tree.current = &record;
        tree.reader.SetPosition(record.next);
        ++tree.depth;
    }
    ~Visit() {
        --tree.depth;
        tree.reader.SetPosition(outerPosition);
        tree.current = outer;
    }

private:
    DeserializationTree& tree;
    ObjectDeserializeData* outer;
    int outerPosition;
    SerializationReader::Body body;
};

std::vector<Object*> DeserializationTree::LoadObjects(std::span<const std::uint32_t> runtimeIdentifiers,
                                                      const BeforeLoadCompleted& beforeCompleted) {
    HooksHeld held;
    ReadHeaders();
    std::vector<Object*> loaded;
    // An identifier that yields no object still adds a null, so results and identifiers keep the
    // same order and number.
    for (std::uint32_t identifier : runtimeIdentifiers)
        loaded.push_back(GetObjectDependency(identifier, DeserializeLoadFlags::RootObjectLoad));
    if (beforeCompleted) beforeCompleted(*this);
    for (std::size_t i = 0; i < completions.size(); ++i)  // one may bring others
        Guarded(nullptr, [&] { completions[i]->CompletedDeserialize(); });
    return loaded;
}

// The first record of an identifier counts. One that was struck out has none, but keeps its place in the
// count.
void DeserializationTree::ReadHeaders() {
    isDamaged = !HasCount(reader);
    if (isDamaged) return;
    std::uint32_t count = reader.ReadUInt(), number = 0;
    // The rest of the buffer limits what is reserved: with 1600 bytes left there can be at most
    // 100 records, whatever the count says.
    std::uint32_t most = (reader.Length() - reader.GetPosition()) / HeadSize;
    int expected = static_cast<int>(std::min(count, most));
    records.reserve(expected);
    places.ReserveMore(expected);
    IdentifierManager.ReserveMoreSpace(expected);

    LongDictionary<const SerializationMappings::SerializeData*> known;  // by their types' identifiers
    std::map<std::int64_t, int> strangers;
    isDamaged = !VisitRecords(reader, count, [&](const RecordHead& head) {
        ++number;
        auto place = static_cast<std::uint32_t>(records.size());
        // The place is the index that the record gets below. A head that is refused here adds no
        // record, so places and records stay in step.
        if (!ObjectIdentifierManager::IsPossible(head.runtimeIdentifier) ||
            !places.TryToInsert(head.runtimeIdentifier, place))
            return;
        // New things are numbered from the highest on. A damaged one must not use up all numbers.
        if (head.runtimeIdentifier <= ObjectIdentifierManager::Highest / 2)
            highestIdentifier = std::max(highestIdentifier, head.runtimeIdentifier);

        ObjectDeserializeData& record = records.emplace_back();
        record.runtimeIdentifier = head.runtimeIdentifier;
        record.next = reader.GetPosition();
        record.end = record.next + head.length;
        // With a count of 3, the fourth record is overflow, even if one of the first three was
        // skipped. Load leaves such a record alone unless LoadOverflow is set.
        record.isOverflow = number > count;
        // A type without a deserializer is remembered as null too, so each type is looked up once.
        if (!known.TryGetValue(head.typeId, record.data)) {
            record.data = SerializationMappings::GetObjectDeserializer(head.typeId);
            known.Insert(head.typeId, record.data);
        }
        if (!record.data) ++strangers[head.typeId];
    });
    for (auto [typeId, missing] : strangers)
        Log::Info("Deserializer for " + std::to_string(typeId) + " not found, skipping " +
                  std::to_string(missing) + " objects !");
}

Object* DeserializationTree::GetObjectDependency(std::uint32_t runtimeIdentifier, int flags) {
    std::uint32_t place;
    return places.TryGetValue(runtimeIdentifier, place) ? GetObject(records[place], flags) : nullptr;
}

void DeserializationTree::LoadAllObjectsOfType(const Type& type) {
    for (ObjectDeserializeData& record : records)
        if (record.data && record.data->type->Is(type))
            GetObject(record, DeserializeLoadFlags::RootObjectLoad);
}

Object* DeserializationTree::GetObject(ObjectDeserializeData& record, int flags) {
    if (!(flags & DeserializeLoadFlags::DoNotLoad)) Load(record, flags);
    // Only a request from outside any record empties the queues. Nested ones leave that to it,
    // which keeps the stack from growing again.
    if (depth == 0) LoadWaiting();
    return record.deserialized;
}

void DeserializationTree::Load(ObjectDeserializeData& record, int flags) {
    bool isLocked = record.isOverflow && !record.LoadOverflow;
    if (record.wasDeserialized || isLocked) return;
    // Set before anything is made, so that a record which refers back to itself through others
    // ends here instead of loading forever.
    record.wasDeserialized = true;
    if (!record.data) return;
    Visit visit(*this, record);
    if (!Make(record, flags)) return;
    // The depth already includes this record, so the 64th nested one is made but not filled.
    // Others can refer to it at once, and its fields are read later from a shallow stack.
    if (depth < DeepestLoad)
        Fill(record);
    else
        unread.push_back(&record);
}

void DeserializationTree::LoadWaiting() {
    while (!unread.empty() || !ready.empty()) {
        // Objects that only lack their fields go first; records whose wait has ended are tried
        // when none of those is left.
        auto& queue = unread.empty() ? ready : unread;
        ObjectDeserializeData& next = *queue.front();
        queue.pop_front();
        if (&queue == &ready) {
            Load(next, DeserializeLoadFlags::RootObjectLoad);
        } else {
            // The visit raises the depth above 0, so requests made while filling don't start this
            // loop a second time.
            Visit visit(*this, next);
            Fill(next);
        }
    }
}

// Tells whether the object has fields to be filled. What refers back to it then finds it already.
bool DeserializationTree::Make(ObjectDeserializeData& record, int flags) {
    bool hasFields = false;
    Attempt([&] {
        auto [object, shouldDeserialize, waitsFor] = record.data->instanceProvider->GetInstance(
            *this, *record.data->type, record.runtimeIdentifier, flags);
        if (waitsFor) {
            // The record counts as not loaded again, so that it can be retried once the object it
            // waits for has been made.
            record.wasDeserialized = false;
            tooEarly.emplace(waitsFor, &record);
        }
        if (!object || !object->GetType().Is(*record.data->type)) return;
        record.deserialized = object;
        IdentifierManager.AddExistingIdentifier(object->GetInstanceID(), record.runtimeIdentifier);
        createdByMe[object->GetHandle()] = true;
        // The provider may have read part of the body. A later visit has to go on from here, not
        // from the start.
        record.next = reader.GetPosition();
        hasFields = shouldDeserialize;
        auto [first, last] = tooEarly.equal_range(record.runtimeIdentifier);
        // Whoever waited for this identifier is only queued here; LoadWaiting loads it.
        for (auto waiting = first; waiting != last; ++waiting) ready.push_back(waiting->second);
        tooEarly.erase(first, last);
    });
    return hasFields;
}

void DeserializationTree::Fill(ObjectDeserializeData& record) {
    Object* object = record.deserialized;
    if (!object) return;  // another transform took its place
    if (record.data->form)
        record.data->form->Read(object, *this, record.end);
    else
        Log::Error("No deserializer for " + object->Describe() +
                   " generate a serializer or set callDeserialize false!");
}

Object* DeserializationTree::GetDependency(std::uint32_t runtimeIdentifier, const Type& type, int flags) {
    Object* object = GetObjectDependency(runtimeIdentifier, flags);
    // An object of another type is answered with null, as if it were missing.
    return object && object->GetType().Is(type) ? object : nullptr;
}

void DeserializationTree::Report(const char* error) const {
    std::string where = current ? "Record " + std::to_string(current->runtimeIdentifier) + " (" +
                                      std::string(current->data->type->name.full) + "): "
                                : "";
    Log::Error(where + error);
}

bool DeserializationTree::ForEachRecord(SerializationReader& reader, const RecordVisit& visit) {
    return HasCount(reader) && VisitRecords(reader, reader.ReadUInt(), [&](const RecordHead& head) {
               visit(head.runtimeIdentifier, head.typeId);
           });
}

// Strikes records out in place by writing zeros over their identifiers. Lengths, bodies and the
// count stay as they are, so the layout holds. Where a later record turns out damaged, those
// before it have already been struck.
bool DeserializationTree::RemoveObjects(SerializationReader& reader,
                                        std::span<const std::uint32_t> runtimeIdentifiers, bool& isDamaged) {
    bool anyRemoved = false;
    isDamaged = !HasCount(reader);
    if (isDamaged) return false;
    const std::uint32_t count = reader.ReadUInt();
    UIntHashSet struck;
    for (std::uint32_t identifier : runtimeIdentifiers) struck.TryToInsert(identifier);
    isDamaged = !VisitRecords(reader, count, [&](const RecordHead& head) {
        // A record that was struck out earlier is passed over, so striking it again reports no
        // removal.
        if (head.runtimeIdentifier == 0 || !struck.Contains(head.runtimeIdentifier)) return;
        std::ranges::fill(reader.GetBuffer().subspan(head.position, 4), 0);
        anyRemoved = true;
    });
    return anyRemoved;
}
