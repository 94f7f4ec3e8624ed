/*
 * Owns all objects in one table and decides when they end. A handle is a slot and its generation;
 * ending an object raises the generation, so older handles no longer fit. Destroy only notes the
 * object and its time, CarryOutDue passes what is due to DestroyNow, and that moves it to a second
 * list, which EndOfFrame frees.
 */
#include "engine/objects/Object.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/Log.h"
#include "engine/objects/Living.h"

namespace {

struct Doomed {
    Ref<Object> object;
    float seconds;
};

struct Table {
    // Both lists start with one entry, so slot 0 is never handed out.
    std::vector<std::uint32_t> generations{1};
    std::vector<std::unique_ptr<Object>> living{1};  // by slot too
    std::vector<std::uint32_t> free;
    std::vector<Doomed> doomed;
    std::vector<std::unique_ptr<Object>> destroyed;
    // Lowered before use, so the first object gets 0, the next -1; assets count up from 1.
    int lastRuntimeID = 1;
    int lastAssetID = 0;
};

Table& TheTable() {
    static Table& table = *new Table;  // never freed: references with static storage may end after it
    return table;
}

ObjectHandle TakeSlot() {
    Table& table = TheTable();
    if (table.free.empty()) {
        table.free.push_back(static_cast<std::uint32_t>(table.generations.size()));
        table.generations.push_back(1);
        table.living.emplace_back();
        // Growing may have moved the array that handles are checked against.
        ObjectHandle::generations = table.generations.data();
    }
    std::uint32_t slot = table.free.back();
    table.free.pop_back();
    return {slot, table.generations[slot]};
}

}  // namespace

Object::Object() : handle(TakeSlot()), instanceID(--TheTable().lastRuntimeID) {}

void Object::SetName(std::string newName) { name = std::move(newName); }

std::string Object::GetTypeName() const { return std::string(type->name.full); }

std::string Object::Describe() const { return GetName() + " (" + std::string(type->name.Simple()) + ")"; }

void ThrowMissing(const TypeName& type, const std::string& owner) {
    const std::string what(type.full.empty() ? "object" : type.Simple());
    throw std::logic_error("A missing " + what + (owner.empty() ? "" : " of " + owner) + " was used");
}

Object* Objects::Make(const Type& type) {
    if (!type.make)
        throw std::logic_error("Nothing can be of the abstract type " + std::string(type.name.full));
    Object* object = type.make();
    // Set after the constructor has run, so constructors can't ask for their type yet.
    object->type = &type;
    TheTable().living[object->handle.slot].reset(object);
    return object;
}

int Objects::NewAssetID() { return ++TheTable().lastAssetID; }

const Object* Objects::FindOwner(const void* member) {
    auto address = reinterpret_cast<std::uintptr_t>(member);
    for (const auto* objects : {&TheTable().living, &TheTable().destroyed})
        for (const std::unique_ptr<Object>& object : *objects)
            if (object && address - reinterpret_cast<std::uintptr_t>(object.get()) < object->type->size)
                return object.get();
    return nullptr;
}

std::vector<Object*> GetLivingObjects() {
    std::vector<Object*> living;
    for (const std::unique_ptr<Object>& object : TheTable().living)
        if (object) living.push_back(object.get());
    return living;
}

void Objects::Destroy(Object* object, float afterSeconds) {
    if (object) TheTable().doomed.push_back({object, afterSeconds});
}

void Objects::DestroyNow(Object* object) {
    if (!object || !object->GetHandle().IsAlive()) return;
    object->BeforeDestruction();
    if (!object->GetHandle().IsAlive()) return;  // its own farewell destroyed it
    Table& table = TheTable();
    std::uint32_t slot = object->handle.slot;
    table.destroyed.push_back(std::move(table.living[slot]));
    // A slot whose generation wraps to 0 is never used again, or old handles could fit new
    // objects.
    if (++table.generations[slot] != 0) table.free.push_back(slot);
}

void Objects::CarryOutDue(float seconds) {
    Table& table = TheTable();
    // With frames of 0.2 seconds, a delay of 0.5 falls to 0.3, 0.1 and -0.1, so the third pass
    // ends the object.
    for (std::size_t i = 0; i < table.doomed.size(); ++i)  // destroying may doom more
        if ((table.doomed[i].seconds -= seconds) <= 0) DestroyNow(table.doomed[i].object);
    // This also drops those that ended in some other way before their time.
    std::erase_if(table.doomed, [](const Doomed& d) { return !d.object; });
}

void Objects::EndOfFrame(float seconds) {
    CarryOutDue(seconds);
    // The table's list is empty before the old one is freed.
    std::exchange(TheTable().destroyed, {});
}

void Objects::DestroyAll() {
    for (std::size_t slot = 1; slot < TheTable().living.size(); ++slot)
        DestroyNow(TheTable().living[slot].get());
    EndOfFrame(0);
}
