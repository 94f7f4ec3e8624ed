#include "serializer/SavedForm.h"

#include <algorithm>
#include <unordered_map>

#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"

namespace {

std::unordered_map<const Type*, SavedForm>& Forms() {
    static std::unordered_map<const Type*, SavedForm> forms;
    return forms;
}

bool IsRecord(Kind kind) { return kind == Kind::Record || kind == Kind::Struct || kind == Kind::Optional; }

constexpr int DependencyLoad = DeserializeLoadFlags::DependencyLoad;

std::span<AnyRef> References(const Type& type, void* value) {
    return {static_cast<AnyRef*>(type.sequence->data(value)), type.sequence->count(value)};
}

}  // namespace

// First its own fields as declared, then those of each base, nearest first. What is private to a base comes
// last.
SavedForm& SavedForm::Find(const Type& type) {
    auto [place, isNew] = Forms().try_emplace(&type);
    SavedForm& form = place->second;
    if (!isNew) return form;
    form.type = &type;
    form.AddRows(type, {Keep::Saved, Keep::SavedLate});
    for (Keep kept : {Keep::Saved, Keep::SavedLate})
        for (const Type* base = type.Base(); base; base = base->Base()) form.AddRows(*base, {kept});
    return form;
}

void SavedForm::AddRows(const Type& owner, std::initializer_list<Keep> kept) {
    for (const Field& field : owner.Details().fields) {
        if (std::ranges::find(kept, field.keep) == kept.end()) continue;
        const Type* held = field.type;
        while (held->sequence) held = held->element;
        rows.push_back({field, IsRecord(held->kind) ? &Of(*held) : nullptr, owner.name.module == "Engine"});
    }
}

void SavedForm::Write(void* value, SerializationTree& tree) const {
    if (type->beforeStore) tree.Attempt([&] { type->beforeStore(value); });
    write ? write(value, tree) : WriteFields(value, tree);
}

void SavedForm::WriteFields(void* value, SerializationTree& tree) const {
    for (const Row& row : rows) tree.Attempt([&] { WriteField(row, row.field.In(value), tree); });
}

void SavedForm::WriteField(const Row& row, void* value, SerializationTree& tree) {
    const Type& type = *row.field.type;
    std::int32_t id = row.field.id;
    switch (type.kind) {
#define KIND(NAME, TYPE, WORD) \
    case Kind::NAME:           \
        return tree.writer.WriteField(id, *static_cast<const TYPE*>(value));
        FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
        case Kind::Reference: {
            auto& reference = *static_cast<const AnyRef*>(value);
            if (reference.IsSet() || row.storesMissing) tree.SerializeObject(id, reference);
            return;
        }
        case Kind::Record:
        case Kind::Struct:
            return WriteRecord(id, *row.record, value, tree);
        case Kind::Optional:
            if (type.sequence->isNone(value)) return tree.writer.WriteNullField(id);
            return WriteRecord(id, *row.record, type.sequence->data(value), tree);
        case Kind::Array:
        case Kind::List:
            if (type.element->kind == Kind::Reference) {
                if (!type.sequence->isNone(value))
                    return tree.SerializeArrayObject(id, References(type, value));
                if (row.storesMissing) tree.writer.WriteNullField(id);
                return;
            }
            if (row.record) return WriteRecords(row, value, tree);
            [[fallthrough]];
        default:
            tree.writer.WriteField(id, type, value);
    }
}

void SavedForm::WriteRecord(std::int32_t id, const SavedForm& form, void* value, SerializationTree& tree) {
    int start = tree.writer.BeginObject();
    form.Write(value, tree);
    tree.writer.EndObject(id, start);
}

void SavedForm::WriteRecords(const Row& row, void* value, SerializationTree& tree) {
    const Type& type = *row.field.type;
    const Type& element = *type.element;
    if (type.sequence->isNone(value)) return tree.writer.WriteNullField(row.field.id);
    // Arrays of structs repeat the field's id in front of each element. In all others it is 0.
    std::int32_t id = type.kind == Kind::Array && element.kind == Kind::Struct ? row.field.id : 0;
    int start = tree.writer.BeginObject();
    std::size_t count = type.sequence->count(value);
    tree.writer.WriteInt(static_cast<std::int32_t>(count));
    auto* place = static_cast<std::byte*>(type.sequence->data(value));
    for (std::size_t i = 0; i < count; ++i, place += element.size)
        if (element.kind != Kind::Optional)
            WriteRecord(id, *row.record, place, tree);
        else if (element.sequence->isNone(place))
            tree.writer.WriteNullField(row.field.id);
        else
            WriteRecord(id, *row.record, element.sequence->data(place), tree);
    tree.writer.EndObject(row.field.id, start);
}

void SavedForm::Read(void* value, DeserializationTree& tree, int end) const {
    tree.Attempt([&] { read ? read(value, tree, end) : ReadFields(value, tree, end); });
    if (type->afterLoad) tree.Attempt([&] { type->afterLoad(value); });
}

// Missing fields keep what was there.
void SavedForm::ReadFields(void* value, DeserializationTree& tree, int end) const {
    std::size_t next = 0;  // files are written in the order of the rows
    tree.reader.ReadFields(end, [&](std::int32_t id) {
        if (next == rows.size() || rows[next].field.id != id)
            next = std::ranges::find(rows, id, [](const Row& row) { return row.field.id; }) - rows.begin();
        if (next == rows.size()) return;
        const Row& row = rows[next++];
        ReadField(row, row.field.In(value), tree);
    });
}

void SavedForm::ReadField(const Row& row, void* value, DeserializationTree& tree) {
    const Type& type = *row.field.type;
    switch (type.kind) {
#define KIND(NAME, TYPE, WORD)                                      \
    case Kind::NAME:                                                \
        *static_cast<TYPE*>(value) = tree.reader.ReadField<TYPE>(); \
        return;
        FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
        case Kind::Reference:
            *static_cast<AnyRef*>(value) = AnyRef(tree.DeserializeObject(*type.element, DependencyLoad));
            return;
        case Kind::Record:
        case Kind::Struct:
            if (type.reset) type.reset(value);
            [[fallthrough]];
        case Kind::Optional:
            return ReadRecord(type, *row.record, value, tree);
        case Kind::Array:
        case Kind::List:
            if (type.element->kind == Kind::Reference) return ReadReferences(type, value, tree);
            if (row.record) return ReadRecords(row, value, tree);
            [[fallthrough]];
        default:
            tree.reader.ReadField(type, value);
    }
}

void SavedForm::ReadRecord(const Type& type, const SavedForm& form, void* value, DeserializationTree& tree) {
    int end = tree.reader.BeginObject();
    if (type.kind == Kind::Optional) {
        if (end == -1) return type.sequence->setNone(value);
        type.sequence->renew(value, 1);
        value = type.sequence->data(value);
    }
    if (end == -1) return;
    form.Read(value, tree, end);
    tree.reader.SetPosition(end);
}

void SavedForm::ReadRecords(const Row& row, void* value, DeserializationTree& tree) {
    const Type& type = *row.field.type;
    if (tree.reader.BeginObject() == -1) return type.sequence->setNone(value);
    int count = tree.reader.ReadCount(8);
    type.sequence->renew(value, count);
    auto* place = static_cast<std::byte*>(type.sequence->data(value));
    for (int i = 0; i < count; ++i, place += type.element->size) {
        tree.reader.OfsetPosition(4);
        ReadRecord(*type.element, *row.record, place, tree);
    }
}

void SavedForm::ReadReferences(const Type& type, void* value, DeserializationTree& tree) {
    Array<std::uint32_t> identifiers = tree.reader.ReadUIntArrayField();
    if (identifiers.IsNone()) return type.sequence->setNone(value);
    type.sequence->renew(value, identifiers.size());
    auto* reference = static_cast<AnyRef*>(type.sequence->data(value));
    for (std::uint32_t identifier : identifiers)
        *reference++ = AnyRef(tree.GetDependency(identifier, *type.element->element, DependencyLoad));
}
