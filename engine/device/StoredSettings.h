#pragma once
#include <string>

// What the app keeps from one run to the next beside the saves: texts and whole numbers by name. Each change
// is on the disk when the call returns.
class StoredSettings {
public:
    static bool Has(const std::string& name);
    // What to give where nothing fitting is stored tells the kind.
    static int Get(const std::string& name, int otherwise);
    static std::string Get(const std::string& name, const std::string& otherwise);
    static void Set(const std::string& name, int value);
    static void Set(const std::string& name, const std::string& value);
    static void Delete(const std::string& name);
    static void DeleteAll();
};
