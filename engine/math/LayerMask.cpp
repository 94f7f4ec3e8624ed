/*
 * Turns a written list of layer names into one number.
 */
#include "engine/math/LayerMask.h"

#include "engine/assets/WrittenValue.h"
#include "engine/physics/Layers.h"

void LayerMask::FromShort(WrittenValue& written) {
    if (!written.Is(WrittenValue::Kind::List)) return;
    int mask = 0;
    // Layers 0 and 3 give 1 | 8 = 9; repeats change nothing.
    for (const WrittenValue& layer : written.parts) mask |= 1 << Layers::Get(layer.GetText());
    written = WrittenValue::Record({{"value", mask}});
}
