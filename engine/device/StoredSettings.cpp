/*
 * Keeps the settings as one JSON object in memory and mirrors it in a file. Every access goes
 * through Values, which reads the file at first use and again when the data folder is another one.
 * A change rewrites the whole file; a reset moves it away instead.
 */
#include "engine/device/StoredSettings.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"

namespace {

using Json = nlohmann::json;

struct {
    std::string path;
    Json values;
} stored;

Json& Values() {
    const std::string path = Application::GetPersistentDataPath() + "/settings.json";
    if (stored.path == path) return stored.values;
    const std::string text = Files::ReadText(path);
    Json values = Json::parse(text, nullptr, false);
    // Without exceptions, text that is no JSON gives a discarded value, which is no object either.
    // Such a file is set aside before the next Write could replace it; a missing one simply starts
    // empty.
    if (!values.is_object()) {
        if (!text.empty()) Files::SetAside(path);
        values = Json::object();
    }
    stored = {path, std::move(values)};
    return stored.values;
}

void Write() {
    // Invalid UTF-8 in a text is replaced here; by default dump would throw. The path is set by
    // Values, which has to run first.
    Files::ReplaceText(stored.path, stored.values.dump(1, ' ', false, Json::error_handler_t::replace));
}

template <class T>
T Find(const std::string& name, const T& otherwise, bool (Json::*fits)() const noexcept) {
    // The kind is checked before get, which throws on a wrong one: a text "5" asked for as a
    // number gives the default.
    auto found = Values().find(name);
    return found != Values().end() && ((*found).*fits)() ? found->get<T>() : otherwise;
}

void Store(const std::string& name, Json value) {
    Json& known = Values()[name];
    // A new name starts as null, which differs from any number or text, so it is written. An
    // unchanged value costs no access to the disk.
    if (known == value) return;
    known = std::move(value);
    Write();
}

}  // namespace

bool StoredSettings::Has(const std::string& name) { return Values().contains(name); }

int StoredSettings::Get(const std::string& name, int otherwise) {
    return Find(name, otherwise, &Json::is_number_integer);
}
std::string StoredSettings::Get(const std::string& name, const std::string& otherwise) {
    return Find(name, otherwise, &Json::is_string);
}

void StoredSettings::Set(const std::string& name, int value) { Store(name, value); }
void StoredSettings::Set(const std::string& name, const std::string& value) { Store(name, value); }

void StoredSettings::Delete(const std::string& name) {
    if (Values().erase(name)) Write();
}

void StoredSettings::DeleteAll() {
    if (Values().empty()) return;
    Values().clear();
    const std::filesystem::path file = stored.path, aside = file.parent_path().string() + Files::BeforeReset;
    std::error_code error;
    std::filesystem::create_directory(aside, error);
    // "/data/settings.json" goes to "/data/BeforeReset/settings.json". The path in memory stays,
    // so the next change writes a new file.
    Files::Move(file, aside / file.filename());
}
