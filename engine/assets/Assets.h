#pragma once
#include <string>
#include <string_view>

#include "engine/objects/Object.h"

// What scenes are made from: templates of objects, data assets, pictures and sounds. Each is named by its
// path below the assets folder and loaded once.
class Assets {
public:
    // None, and a line in the log, when it is missing or of another type.
    static Object* Load(std::string_view path, const Type& type = TypeOf<Object>());
    template <class T>
    static T* Load(std::string_view path) {
        return static_cast<T*>(Load(path, TypeOf<T>()));
    }

    static const std::string& GetPath(const Object& asset);  // empty for all that was not loaded here
    static void Unload(Object& asset);  // it is destroyed; loaded again, it has its old instance number

    static void SetFolder(std::string folder);
    static const std::string& GetFolder();
};
