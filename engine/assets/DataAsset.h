#pragma once
#include "engine/objects/Object.h"

// The base of all assets that are nothing but described fields: managers, tags, rooms.
class DataAsset : public Object {
public:
    static void Describe(Description<DataAsset>& type) { type.Extends<Object>(); }
};
