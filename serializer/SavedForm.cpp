/*
 * Turns the fields of a type into a table of rows, and by that table writes values to the stream
 * and reads them back. Neighbouring rows of fixed size form a block that is copied in one go; the
 * others go one by one, and nested records use the form of their own type. References are written
 * as identifiers, and reading asks the tree for the objects behind them. Each field carries its
 * id, so the order of rows makes reading fast but does not decide where a value goes.
 */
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

constexpr int HeadSize = 8;  // id and length
constexpr int DependencyLoad = DeserializeLoadFlags::DependencyLoad;

// Views the elements as a plain run of AnyRef, so a typed reference must have the same layout as
// AnyRef.
std::span<AnyRef> References(const Type& type, void* value) {
    return {static_cast<AnyRef*>(type.sequence->data(value)), type.sequence->count(value)};
}

// As many as are there, before memory is taken for them.
int CountRecords(DeserializationTree& tree) {
    SerializationReader& reader = tree.reader;
    int promised = reader.ReadCount(HeadSize), start = reader.GetPosition(), count = 0;
    // Each step passes an id, then the length and content. The count rises only after both, so if
    // the fourth of five promised records throws, the result is 3.
    tree.Attempt([&] {
        for (; count < promised; ++count) {
            reader.OfsetPosition(4);
            reader.IgnoreField();
        }
    });
    // The walk only counted; the caller reads the same records again from here.
    reader.SetPosition(start);
    return count;
}

}  // namespace

// First its own fields as declared, then those of each base, nearest first. What is private to a base comes
// last.
SavedForm& SavedForm::Find(const Type& type) {
    // The entry is in the map before its rows are made, so a look-up of the same type meanwhile
    // gets this form, still unfinished, instead of starting over. References into an unordered_map
    // outlast later insertions, so `form` stays valid when other types are added.
    auto [place, isNew] = Forms().try_emplace(&type);
    SavedForm& form = place->second;
    if (!isNew) return form;
    form.type = &type;
    form.AddRows(type, {Keep::Saved, Keep::SavedLate});
    for (Keep kept : {Keep::Saved, Keep::SavedLate})
        for (const Type* base = type.Base(); base; base = base->Base()) form.AddRows(*base, {kept});
    // Goes backwards so that each fixed row ends up with the rows and bytes from itself to the end
    // of its run. For int, int, string, int the rows become 2, 1, 0, 1 and the bytes 24, 12, 0,
    // 12. Reading can therefore enter a block in the middle.
    for (std::size_t i = form.rows.size(); i-- > 1;)
        if (form.rows[i - 1].blockRows > 0) {
            form.rows[i - 1].blockRows += form.rows[i].blockRows;
            form.rows[i - 1].blockSize += form.rows[i].blockSize;
        }
    return form;
}

void SavedForm::AddRows(const Type& owner, std::initializer_list<Keep> kept) {
    for (const Field& field : owner.Details().fields) {
        if (std::ranges::find(kept, field.keep) == kept.end()) continue;
        // Goes down through the containers to what they finally hold: a list of optional structs
        // gets the form of the struct.
        const Type* held = field.type;
        while (held->sequence) held = held->element;
        Kind kind = field.type->kind;
        // A decimal number can be wrong, and would cost its block.
        bool isFixed = (IsFixedSize(kind) && kind != Kind::Decimal) || kind == Kind::Reference;
        // A reference takes the four bytes of its identifier in the stream, whatever its size in
        // memory.
        int size = kind == Kind::Reference ? 4 : static_cast<int>(field.type->size);
        // Fields declared in the module Engine are marked to be stored even when they are missing;
        // in other modules an unset reference leaves no field at all.
        rows.push_back({field.id, size, field.offset, kind, owner.name.module == "Engine", field.type,
                        IsRecord(held->kind) ? &Of(*held) : nullptr, isFixed, isFixed ? HeadSize + size : 0});
    }
}

void SavedForm::ForEachReferred(std::vector<const SavedForm*>& seen,
                                void (*use)(const Type& referred)) const {
    // Types can hold each other in a circle; a form already seen ends the walk. `use` may still
    // get one type several times, once for each field that refers to it.
    if (std::ranges::count(seen, this)) return;
    seen.push_back(this);
    for (const Row& row : rows) {
        const Type* held = row.type;
        while (held->sequence) held = held->element;
        if (row.record) row.record->ForEachReferred(seen, use);
        if (held->kind == Kind::Reference) use(*held->element);
    }
}

void SavedForm::Write(void* value, SerializationTree& tree) const {
    if (type->beforeStore) tree.Attempt([&] { type->beforeStore(value); });
    write ? write(value, tree) : WriteFields(value, tree);
}

void SavedForm::WriteFields(void* value, SerializationTree& tree) const {
    auto* owner = static_cast<std::byte*>(value);
    // The first row of a block stands for the whole run and is stepped over with it; a row outside
    // a block counts 0 and moves on by one.
    for (const Row *row = rows.data(), *end = row + rows.size(); row != end;
         row += std::max(row->blockRows, 1))
        if (row->blockRows > 0)
            WriteBlock(row, owner, tree);
        else
            tree.Attempt([&] { WriteField(*row, owner + row->offset, tree); });
}

// A value of fixed size. False for a reference that is left out.
inline bool SavedForm::Put(const Row& row, const std::byte* value, std::uint8_t* to,
                           SerializationTree& tree) {
    if (row.kind != Kind::Reference) return PutPlain(row.kind, to, value), true;
    auto& reference = *reinterpret_cast<const AnyRef*>(value);
    if (!reference.IsSet() && !row.storesMissing) return false;
    PutValue(to, tree.Identify(reference));
    return true;
}

inline void SavedForm::Get(const Row& row, std::byte* value, const std::uint8_t* from,
                           DeserializationTree& tree) {
    if (row.kind != Kind::Reference) return GetPlain(row.kind, value, from);
    std::uint32_t identifier;
    GetValue(identifier, from);
    *reinterpret_cast<AnyRef*>(value) =
        AnyRef(tree.GetDependency(identifier, *row.type->element, DependencyLoad));
}

// Room is made once for the whole block.
void SavedForm::WriteBlock(const Row* row, const std::byte* owner, SerializationTree& tree) {
    int size = row->blockSize;
    // `place` points into the writer's own memory, so nothing else may be written until the rest
    // is given back.
    std::uint8_t *place = tree.writer.Reserve(size), *start = place;
    for (const Row* end = row + row->blockRows; row != end; ++row) {
        // The value goes in first, behind the room for its head, because a reference may turn out
        // to be left out. Then `place` stays, and the next row takes the same room.
        if (!Put(*row, owner + row->offset, place + HeadSize, tree)) continue;
        // Copies id and size together, so the two must stay side by side in Row. ReadBlock
        // compares them the same way.
        std::memcpy(place, &row->id, HeadSize);
        place += HeadSize + row->size;
    }
    // With an int and an unset reference that is left out, 24 bytes were reserved, 12 are filled
    // and 12 go back.
    tree.writer.GiveBack(size - static_cast<int>(place - start));
}

void SavedForm::WriteField(const Row& row, void* value, SerializationTree& tree) {
    const Type& type = *row.type;
    std::int32_t id = row.id;
    switch (type.kind) {
        case Kind::Record:
        case Kind::Struct:
            return WriteRecord(id, *row.record, value, tree);
        case Kind::Optional:
            if (type.sequence->isNone(value)) return tree.writer.WriteNullField(id);
            return WriteRecord(id, *row.record, type.sequence->data(value), tree);
        case Kind::Array:
        case Kind::List:
            // A missing container of references leaves no field unless the row stores missing
            // ones, while a missing container of records always becomes a null field.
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
    // The length of the body is known only when the form has written it, so the id is handed over
    // at the end.
    int start = tree.writer.BeginObject();
    form.Write(value, tree);
    tree.writer.EndObject(id, start);
}

void SavedForm::WriteRecords(const Row& row, void* value, SerializationTree& tree) {
    const Type& type = *row.type;
    const Type& element = *type.element;
    if (type.sequence->isNone(value)) return tree.writer.WriteNullField(row.id);
    // Arrays of structs repeat the field's id in front of each element. In all others it is 0.
    std::int32_t id = type.kind == Kind::Array && element.kind == Kind::Struct ? row.id : 0;
    int start = tree.writer.BeginObject();
    std::size_t count = type.sequence->count(value);
    // The count comes first in the body, and CountRecords checks it against the records that
    // follow.
    tree.writer.WriteInt(static_cast<std::int32_t>(count));
    auto* place = static_cast<std::byte*>(type.sequence->data(value));
    for (std::size_t i = 0; i < count; ++i, place += element.size)
        if (element.kind != Kind::Optional)
            WriteRecord(id, *row.record, place, tree);
        else if (element.sequence->isNone(place))
            tree.writer.WriteNullField(row.id);
        else
            WriteRecord(id, *row.record, element.sequence->data(place), tree);
    tree.writer.EndObject(row.id, start);
}

void SavedForm::Read(void* value, DeserializationTree& tree, int end) const {
    tree.Attempt([&] { read ? read(value, tree, end) : ReadFields(value, tree, end); });
    // Runs even if reading the fields failed, so it can meet a value that is only partly filled.
    if (type->afterLoad) tree.Attempt([&] { type->afterLoad(value); });
}

// Missing fields keep what was there.
void SavedForm::ReadFields(void* value, DeserializationTree& tree, int end) const {
    auto* owner = static_cast<std::byte*>(value);
    // The row expected next. If the file holds A and C of the rows A, B, C, D, the id of C does
    // not match B, the search finds C, and D is expected after it. An unknown id sets this to the
    // end, and the next field is searched from the start.
    std::size_t next = 0;  // files are written in the order of the rows
    tree.Attempt([&] {
        SerializationReader::Body body(tree.reader, end);
        while (tree.reader.InObject(end)) {
            if (next < rows.size()) next += ReadBlock(&rows[next], owner, tree, end);
            // The block may have used up the body, and then there is no field left to read.
            if (!tree.reader.InObject(end)) return;
            tree.reader.ReadNextField([&](std::int32_t id) {
                if (next == rows.size() || rows[next].id != id)
                    next = std::ranges::find(rows, id, &Row::id) - rows.begin();
                if (next == rows.size()) return;
                const Row& row = rows[next++];
                tree.Attempt([&] { ReadField(row, owner + row.offset, tree); });
            });
        }
    });
}

// As many fields of the block as lie there just as they are written.
int SavedForm::ReadBlock(const Row* row, std::byte* owner, DeserializationTree& tree, int end) {
    // The whole block must fit before `end`, so the loop needs no check for each row. If it does
    // not, for instance because a reference was left out, the fields are read one by one.
    if (row->blockRows == 0 || row->blockSize > end - tree.reader.GetPosition()) return 0;
    const Row* first = row;
    const std::uint8_t *data = tree.reader.GetBuffer().data(), *place = data + tree.reader.GetPosition();
    for (const Row* last = row + row->blockRows; row != last; ++row) {
        // A different id or length ends the block here; the rows before it are done and the caller
        // goes on with this field.
        if (std::memcmp(place, &row->id, HeadSize) != 0) break;
        Get(*row, owner + row->offset, place + HeadSize, tree);
        place += HeadSize + row->size;
    }
    // Set only now, from `place`, so it does not matter where the reader was left while Get
    // fetched references.
    tree.reader.SetPosition(place - data);
    return static_cast<int>(row - first);
}

void SavedForm::ReadField(const Row& row, void* value, DeserializationTree& tree) {
    const Type& type = *row.type;
    // The id is already read, so the four bytes of length come first and the value starts behind
    // them: eight bytes in all for an int.
    if (row.blockRows > 0)
        return Get(row, static_cast<std::byte*>(value), tree.reader.ReadBytes(4 + row.size).data() + 4, tree);
    switch (type.kind) {
        case Kind::Record:
        case Kind::Struct:
            // Comes before reading, so fields that the stream lacks keep what the reset left, not
            // what the owner held before.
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
        // Makes the one element, and from here on `value` is that element and no longer the
        // optional around it.
        type.sequence->renew(value, 1);
        value = type.sequence->data(value);
    }
    if (end == -1) return;
    form.Read(value, tree, end);
    // Goes to the end of the record however much the form has read, so a failure inside does not
    // shift what follows.
    tree.reader.SetPosition(end);
}

void SavedForm::ReadRecords(const Row& row, void* value, DeserializationTree& tree) {
    const Type& type = *row.type;
    if (tree.reader.BeginObject() == -1) return type.sequence->setNone(value);
    int count = CountRecords(tree);
    type.sequence->renew(value, count);
    auto* place = static_cast<std::byte*>(type.sequence->data(value));
    for (int i = 0; i < count; ++i, place += type.element->size) {
        // Skips the id, which differs by container and is not needed: the elements are told apart
        // by their order.
        tree.reader.OfsetPosition(4);
        ReadRecord(*type.element, *row.record, place, tree);
    }
}

void SavedForm::ReadReferences(const Type& type, void* value, DeserializationTree& tree) {
    // All identifiers are read before the first object is fetched, since fetching may load from
    // the same reader.
    Array<std::uint32_t> identifiers = tree.reader.ReadUIntArrayField();
    if (identifiers.IsNone()) return type.sequence->setNone(value);
    type.sequence->renew(value, identifiers.size());
    auto* reference = static_cast<AnyRef*>(type.sequence->data(value));
    // An object that is not there or not of the type still takes its place as an unset reference,
    // so the others keep their index.
    for (std::uint32_t identifier : identifiers)
        *reference++ = AnyRef(tree.GetDependency(identifier, *type.element->element, DependencyLoad));
}
