#include "tests/Damage.h"

#include <gtest/gtest.h>

#include <sstream>

#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationWriter.h"

namespace {

// One field of every kind, under the number of its kind.
template <class Each>
void ForEachKind(Each each) {
    std::int32_t id = 0;
#define KIND(NAME, TYPE, WORD) \
    each(id++, TYPE());        \
    each(id++, Array<TYPE>(3));
    FOR_EACH_PLAIN_KIND(KIND)
    KIND(String, Text, )
#undef KIND
}

constexpr std::int32_t ObjectField = -1;

Bytes SomeFields() {
    SerializationWriter writer;
    auto write = [&](std::int32_t id, const auto& value) { writer.WriteField(id, value); };
    ForEachKind(write);
    int start = writer.BeginObject();
    ForEachKind(write);
    writer.EndObject(ObjectField, start);
    return {writer.GetBuffer().begin(), writer.GetBuffer().begin() + writer.Length()};
}

void ReadSomeFields(SerializationReader& reader, int end) {
    reader.ReadFields(end, [&](std::int32_t id) {
        if (id == ObjectField) return ReadSomeFields(reader, reader.BeginObject());
        ForEachKind([&](std::int32_t known, const auto& value) {
            if (id == known) reader.ReadField<std::remove_cvref_t<decltype(value)>>();
        });
    });
}

}  // namespace

TEST(Damage, OfFieldsIsContained) {
    ReadDamaged({SomeFields()}, [](Bytes& damaged) {
        SerializationReader reader(damaged);
        ReadSomeFields(reader, reader.Length());
    });
}

TEST(Damage, OfTheIdentifierFileIsContained) {
    auto manager = ObjectIdentifierManager::Empty();
    for (int asset = 0; asset < 20; ++asset)
        manager.AddRemappedId(asset * 7919, manager.GetUpdatedIdentifier(asset));
    std::ostringstream stream;
    manager.Save(stream);
    std::string file = stream.str();
    ReadDamaged({Bytes(file.begin(), file.end())}, [](Bytes& damaged) {
        std::istringstream stream(std::string(damaged.begin(), damaged.end()));
        auto loaded = ObjectIdentifierManager::Load(stream);
        EXPECT_NE(loaded.GetUpdatedIdentifier(1), 0u);
        std::ostringstream again;
        loaded.Save(again);
    });
}
