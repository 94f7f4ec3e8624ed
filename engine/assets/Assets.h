#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"

// What scenes are made from: templates of objects, data assets, pictures and sounds. Each is named by its
// path below the assets folder and loaded once.
class Assets {
public:
    // None, and a line in the log, when it is missing or of another type. A template gives its object, or the
    // first component of the wanted type.
    static Object* Load(std::string_view path, const Type& type = TypeOf<Object>());
    template <class T>
    static T* Load(std::string_view path) {
        return As<T>(Load(path, TypeOf<T>()));
    }
    static Object& Get(std::string_view path, const Type& type);  // the same, but throws

    static const std::string& GetPath(const Object& asset);  // empty for all that was not loaded here

    // All that can be loaded, under names by which other versions of the game know it too: the path, and for
    // what lies behind another asset of that path (the texture behind a sprite) "path#Type".
    struct Entry {
        std::string name;
        int instanceID;  // also of what is not loaded
    };
    static std::vector<Entry> List();
    static Object* Load(int instanceID);  // the asset with that number, as above

    // Destroys it: references to it see none. Loaded again, it has its old instance number.
    static void Unload(Object& asset) { DestroyNow(&asset); }

    static bool IsPath(std::string_view mentioned);     // as opposed to an object's name
    static std::string GetFile(std::string_view path);  // on the disk; throws when there is none
    static void SetFolder(std::string folder);          // where all paths begin; unloads everything
};
