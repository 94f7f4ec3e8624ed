#pragma once

// The types that saves keep field by field, as their descriptions say.
class SerializerMethodsAndroid {
public:
    static void RegisterSerializers();
};
