/*
 * Draws the random number that varies bucket choice between runs.
 */
#include "serializer/containers/SlotTable.h"

#include <random>

std::uint32_t ChooseBucketOrder() { return std::random_device()(); }
