#include <memory>
#include <tuple>

#include "bench/Bench.h"
#include "serializer/SerializationWriter.h"

namespace {

constexpr std::size_t Size = 400000, Head = 8;  // of each array, in bytes
// Processors stumble when they copy to just behind the same place in another page.
// So all starts half a page on.
constexpr std::size_t Start = 2048;

// Arrays of several kinds to bytes and back, beside copying the same memory out and into new arrays.
template <class... T>
double WriteAndRead() {
    std::tuple<Array<T>...> arrays(Array<T>(Size / sizeof(T))...), read;
    SerializationWriter writer(Start + sizeof...(T) * (Head + Size));
    auto ours = [&] {
        writer.SetPosition(Start);
        (writer.WriteField(1, std::get<Array<T>>(arrays)), ...);
        SerializationReader reader = writer.GetReader();
        reader.SetPosition(Start);
        ((reader.ReadInt(), std::get<Array<T>>(read) = reader.ReadField<Array<T>>()), ...);
    };

    const void* sources[]{std::get<Array<T>>(arrays).data()...};
    Bytes copy(Start + sizeof...(T) * (Head + Size));
    std::unique_ptr<std::uint8_t[]> copiedBack[sizeof...(T)];
    auto plain = [&] {
        std::uint8_t* place = copy.data() + Start + Head;
        for (std::size_t i = 0; i < sizeof...(T); ++i)
            std::memcpy(place + i * (Head + Size), sources[i], Size);
        for (std::size_t i = 0; i < sizeof...(T); ++i) {
            copiedBack[i] = std::make_unique_for_overwrite<std::uint8_t[]>(Size);
            std::memcpy(copiedBack[i].get(), place + i * (Head + Size), Size);
        }
    };
    return Ratio(ours, plain);
}

const Benchmark arrays{"array-vs-copy",
                       WriteAndRead<bool, std::uint8_t, std::int32_t, float, Vector2, Vector3, Color>};

}  // namespace
