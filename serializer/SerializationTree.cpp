#include "serializer/SerializationTree.h"

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "serializer/ObjectIdentifierManager.h"

std::vector<Object*> SerializationTree::WriteObject(Object& object, bool writeObjectCount) {
    Start();
    Queue(object);
    return WriteRecords(writeObjectCount);
}

std::vector<Object*> SerializationTree::WriteObjects(std::span<Object* const> objects,
                                                     bool writeObjectCount) {
    Start();
    for (Object* object : objects)
        if (object && (object->GetHideFlags() & DoNotSave) != DoNotSave) Queue(*object);
    return WriteRecords(writeObjectCount);
}

void SerializationTree::Start() {
    queue.clear();
    met.Clear();
}

// Components come back on their object in the order of their identifiers. So none gets one before those in
// front of it.
std::uint32_t SerializationTree::GetIdentifier(const Object& object) {
    std::uint32_t identifier;
    if (IdentifierManager.TryGetIdentifier(object.GetInstanceID(), identifier)) return identifier;
    if (object.GetType().Is(TypeOf<Component>()))
        for (Component* component : static_cast<const Component&>(object).GetGameObject().GetComponents())
            IdentifierManager.GetUpdatedIdentifier(component->GetInstanceID());
    return IdentifierManager.GetUpdatedIdentifier(object.GetInstanceID());
}

std::uint32_t SerializationTree::Queue(Object& object) {
    std::uint32_t identifier = GetIdentifier(object);
    if (!met.TryToInsert(identifier)) return identifier;
    if (auto* data = SerializationMappings::GetObjectSerializer(object.GetType()))
        queue.push_back({&object, data, identifier});
    else
        Log::Error("No serializeData was found for " + object.Describe() + " " +
                       std::string(object.GetType().name.full),
                   &object);
    return identifier;
}

std::vector<Object*> SerializationTree::WriteRecords(bool writeObjectCount) {
    int start = writer.GetPosition();
    if (writeObjectCount) writer.WriteUInt(0);
    std::vector<Object*> written;
    for (std::size_t i = 0; i < queue.size(); ++i) {  // writing one may add others
        current = queue[i];
        if (Attempt([&] { WriteRecord(current); })) written.push_back(current.object);
    }
    if (writeObjectCount) writer.WriteUIntAt(start, static_cast<std::uint32_t>(written.size()));
    return written;
}

void SerializationTree::WriteRecord(const Queued& queued) {
    const auto& [object, data, runtimeIdentifier] = queued;
    writer.WriteUInt(runtimeIdentifier);
    writer.WriteLong(data->typeId);
    writer.WriteInt(0);
    int start = writer.GetPosition();
    if (data->instanceProvider->SetupInstance(*object, runtimeIdentifier, *this)) {
        if (data->form)
            data->form->Write(object, *this);
        else
            Log::Error("No serialize method was found for " + object->Describe() +
                       " generate one or set callSerialize to false!");
    }
    writer.WriteIntAt(start - 4, writer.GetPosition() - start);
}

std::uint32_t SerializationTree::Identify(const AnyRef& instance) {
    Object* object = instance.GetObject();
    return object && object->GetHideFlags() != DoNotSave ? Queue(*object) : 0;
}

void SerializationTree::SerializeObject(std::int32_t hash, const AnyRef& instance) {
    writer.WriteUIntField(hash, Identify(instance));
}

void SerializationTree::AddObjectDependency(const AnyRef& instance) {
    if (Object* object = instance.GetObject()) Queue(*object);
}

void SerializationTree::Drop(int start, const char* why) {
    writer.SetPosition(start);
    writer.SetLength(start);
    Log::Error("Record " + std::to_string(current.runtimeIdentifier) + " (" +
               std::string(current.data->type->name.full) + "): " + why);
}
