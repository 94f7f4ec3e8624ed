/*
 * Writes records breadth first: the given objects are queued, and writing one may queue those it
 * refers to, until the queue runs out. `met` holds the identifier of each object and whether it is
 * queued, so that none gets two records in one run. Each run starts by clearing this state. A
 * record that fails is cut from the stream again, and the next one follows in its place.
 */
#include "serializer/SerializationTree.h"

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/WithoutSavedForm.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

// Most of the time goes by waiting for objects to come from memory.
void FetchAhead(const Object& object) {
    // A prefetch is only a hint and does not fault, so it does no harm if the object ends before
    // these offsets.
    auto* start = reinterpret_cast<const char*>(&object);
    for (int offset : {0, 64, 128}) __builtin_prefetch(start + offset);
}

}  // namespace

void SerializationTree::WriteObject(Object& object, bool writeObjectCount) {
    Start();
    Queue(object);
    WriteRecords(writeObjectCount);
}

void SerializationTree::WriteObjects(std::span<Object* const> objects, bool writeObjectCount) {
    Start();
    for (Object* object : objects)
        if (object && (object->GetHideFlags() & DoNotSave) != DoNotSave) Queue(*object);
    WriteRecords(writeObjectCount);
}

void SerializationTree::Start() {
    queue.clear();
    met.Clear();
    // While this is null, Queue takes what it gets for one of the given objects and does not ask
    // whether it stays out.
    current = nullptr;
}

// Should two objects have one identifier, then readers take the first.
std::uint32_t SerializationTree::Queue(Object& object) {
    if (onlyWhatLiesBelow && current && StaysOut(object)) return 0;
    std::uint32_t identifier = GetIdentifier(object);
    // The identifier was stored by GetIdentifier just above. That has to come before isQueued is
    // set, because Identify returns the stored one unasked for whatever is queued.
    Met& known = met[object.GetHandle()];
    if (!known.isQueued) queue.push_back(&object);
    known.isQueued = true;
    return identifier;
}

// Whatever lies below the given objects has one above it that is queued already.
bool SerializationTree::StaysOut(Object& object) {
    const auto* component = As<Component>(&object);
    const GameObject* above = component ? &component->GetGameObject() : As<GameObject>(&object);
    if (!above) return false;  // an asset
    // Goes up from the object itself to the first one that is queued or a template. Running off
    // the top means that the object lies outside of what is being saved.
    while (above && !met[above->GetHandle()].isQueued && !assetDatabase.IsTemplate(*above))
        above = above->GetParent();
    return !above;
}

// Components come back on their object in the order of their identifiers. So none gets one before those in
// front of it.
std::uint32_t SerializationTree::FindIdentifier(const Object& object) {
    std::uint32_t identifier;
    // An identifier that is known already is kept, whatever its place among the components.
    if (IdentifierManager.TryGetIdentifier(object.GetInstanceID(), identifier)) return identifier;
    if (object.GetType().Is(TypeOf<Component>()))
        for (Component* component : static_cast<const Component&>(object).GetGameObject().GetComponents())
            IdentifierManager.GetUpdatedIdentifier(component->GetInstanceID());
    return IdentifierManager.GetUpdatedIdentifier(object.GetInstanceID());
}

void SerializationTree::WriteRecords(bool writeObjectCount) {
    int start = writer.GetPosition();
    // Holds the place of the count, which is known only once the queue has run out.
    if (writeObjectCount) writer.WriteUInt(0);
    std::uint32_t count = 0;
    // The queue may move in memory as it grows, so it is walked by index and not by iterator.
    for (std::size_t i = 0; i < queue.size(); ++i) {  // writing one may add others
        if (i + 8 < queue.size()) FetchAhead(*queue[i + 8]);
        current = queue[i];
        if (!current->GetHandle().IsAlive()) continue;  // what was written before it ended it
        // Attempt tells whether the record stayed in the stream, so dropped ones are not counted
        // and the count matches what a reader finds.
        if (auto* data = SerializationMappings::GetObjectSerializer(current->GetType()))
            count += Attempt([&] { WriteRecord(*current, *data); });
        else if (!current->GetType().Offers(TypeOf<WithoutSavedForm>()))
            Log::Error("No serializeData was found for " + current->Describe() + " " + current->GetTypeName(),
                       current);
    }
    if (writeObjectCount) writer.WriteUIntAt(start, count);
}

void SerializationTree::WriteRecord(Object& object, const SerializationMappings::SerializeData& data) {
    std::uint32_t runtimeIdentifier = GetIdentifier(object);
    // Four bytes of identifier, eight of type id and four of length. The head is filled at once,
    // as later writes may move the buffer and leave this pointer dangling.
    std::uint8_t* head = writer.Reserve(16);  // the length follows
    PutValue(head, runtimeIdentifier);
    PutValue(head + 4, data.typeId);
    int start = writer.GetPosition();
    // Where the provider returns false, the form is not used, but the record stays, with whatever
    // the provider wrote as its body.
    if (data.instanceProvider->SetupInstance(object, runtimeIdentifier, *this)) {
        if (data.form)
            data.form->Write(&object, *this);
        else
            Log::Error("No serialize method was found for " + object.Describe() +
                       " generate one or set callSerialize to false!");
    }
    // The last word of the head. The length counts the body alone, without the 16 bytes before it.
    writer.WriteIntAt(start - 4, writer.GetPosition() - start);
}

void SerializationTree::SerializeObject(std::int32_t hash, const AnyRef& instance) {
    writer.WriteUIntField(hash, Identify(instance));
}

void SerializationTree::AddObjectDependency(const AnyRef& instance) {
    if (Object* object = instance.GetObject()) Queue(*object);
}

void SerializationTree::Drop(int start, const char* why) {
    // Position and length both go back, or the remains of the record would still count as written.
    // Objects that it had queued stay in the queue and get their records all the same.
    writer.SetPosition(start);
    writer.SetLength(start);
    Log::Error("Record " + std::to_string(GetIdentifier(*current)) + " (" + current->GetTypeName() +
               "): " + why);
}
