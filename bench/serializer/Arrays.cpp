#include <algorithm>

#include "bench/Bench.h"
#include "serializer/SerializationWriter.h"

namespace {

// An array to bytes and back, beside copying the same memory out and into a new array.
template <class T>
double WriteAndRead() {
    Array<T> array(50000);
    SerializationWriter writer(static_cast<int>(array.size() * sizeof(T)) + 8);
    Bytes copy(array.size() * sizeof(T));
    return Ratio(
        [&] {
            writer.Clear();
            writer.WriteField(1, array);
            SerializationReader reader = writer.GetReader();
            reader.ReadInt();
            reader.ReadField<Array<T>>();
        },
        [&] {
            std::memcpy(copy.data(), array.data(), copy.size());
            std::vector<Element<T>> back(array);
        });
}

double Slowest() {
    return std::max({WriteAndRead<bool>(), WriteAndRead<std::uint8_t>(), WriteAndRead<float>(),
                     WriteAndRead<Vector2>(), WriteAndRead<Color>()});
}

const Benchmark arrays{"array-vs-copy", Slowest};

}  // namespace
