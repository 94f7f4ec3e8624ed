/*
 * Sends single values through their SavedForm and back, with no scene objects around them, and
 * pins the number of bytes they take. Both directions use the fixture's one writer, and
 * WriteAndRead does not clear it, so a test has to do that before it sends a second value.
 */
#include "engine/math/AnimationCurve.h"
#include "engine/math/LayerMask.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SavedForm.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "tests/Game.h"

namespace {

class SavedValues : public Game {
protected:
    template <class T>
    T WriteAndRead(T value) {
        SerializationTree tree(writer, assets, identifiers);
        SavedForm::Of(TypeOf<T>()).Write(&value, tree);
        SerializationReader reader = writer.GetReader();
        DeserializationTree back(reader, assets, identifiers);
        T read;
        // All that the writer holds counts as this one value, which is why nothing may be left
        // from before.
        SavedForm::Of(TypeOf<T>()).Read(&read, back, writer.Length());
        return read;
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
};

}  // namespace

TEST_F(SavedValues, CurvesKeepTheirKeysAndWhatLiesAround) {
    AnimationCurve curve = AnimationCurve::Linear(0, 1, 2, 5);
    curve.preWrapMode = WrapMode::PingPong;
    AnimationCurve read = WriteAndRead(curve);
    // 36 bytes surround the keys and each key takes 56, so two keys make 148.
    EXPECT_EQ(writer.Length(), 36 + 56 * 2);
    ASSERT_EQ(read.keys.size(), 2u);
    EXPECT_EQ(read.keys[1].time, 2);
    EXPECT_EQ(read.keys[1].value, 5);
    // The slope of the line: (5 - 1) / (2 - 0) = 2.
    EXPECT_EQ(read.keys[1].inTangent, 2);
    EXPECT_EQ(read.preWrapMode, WrapMode::PingPong);
    EXPECT_EQ(read.postWrapMode, WrapMode::ClampForever);

    writer.Clear();
    EXPECT_TRUE(WriteAndRead(AnimationCurve()).keys.empty());
    EXPECT_EQ(writer.Length(), 36);
}

TEST_F(SavedValues, AMaskOfAllLayersStaysOne) {
    EXPECT_EQ(WriteAndRead(AllLayers), AllLayers);
    EXPECT_EQ(writer.Length(), 12);
}
