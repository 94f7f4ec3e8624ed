/*
 * Loads the game's texts and finds the one for a key. OnAfterDeserialize fills the map from the
 * input files, and Find reads it. The texts of a key stand in the order of supportedLanguages, so
 * reordering that list without the files mixes up the languages.
 */
#include "framework/texts/LocalizationSettings.h"

#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/device/Machine.h"

// The order must match the enum Language, because GetInstance casts the position to it: "ru" is at
// 3, which is Russian.
constexpr std::string_view Codes[] = {"en", "de", "es", "ru", "ja", "ko", "zh"};  // as devices name them

void LocalizationSettings::InputFile::Describe(Description<InputFile>& type) {
    type.Saved("_textAsset", &InputFile::textAsset).Saved("_format", &InputFile::format);
}

void LocalizationSettings::LanguageEvent::Describe(Description<LanguageEvent>& type) {
    type.Saved("m_TypeName", &LanguageEvent::typeName);
}

void LocalizationSettings::Describe(Description<LocalizationSettings>& type) {
    using Self = LocalizationSettings;
    type.Extends<DataAsset>()
        .Saved("_supportedLanguages", &Self::supportedLanguages)
        .Saved("_selectedLanguage", &Self::selectedLanguage)
        .Saved("_fallbackLanguage", &Self::fallbackLanguage)
        .Saved({"_inputFiles", 0x5ff63d44}, &Self::inputFiles)
        .Saved({"Localize", static_cast<std::int32_t>(0xd4f9b385)}, &Self::Localize)
        .Designers("SelectLanguage", &Self::SelectLanguage);
}

LocalizationSettings* LocalizationSettings::GetInstance() {
    static Ref<LocalizationSettings> instance;
    // The device's language is applied only right after loading, so later calls keep what
    // SelectLanguage chose. If loading gave nothing, the next call tries again.
    if (instance) return instance;
    instance = Assets::Load<LocalizationSettings>("languages.json");
    const auto code = std::ranges::find(Codes, Machine::GetLanguage());
    const auto language = static_cast<Language>(code - std::begin(Codes));
    if (instance && std::ranges::count(instance->supportedLanguages, language))
        instance->selectedLanguage = language;
    return instance;
}

void LocalizationSettings::OnAfterDeserialize() {
    texts.clear();
    for (const InputFile& file : inputFiles) Guarded(this, [&] { Read(file); });
}

void LocalizationSettings::Read(const InputFile& file) {
    if (!file.textAsset) return;
    if (file.format != Format::Json)
        return Log::Warning("Texts are read from JSON alone: " + file.textAsset->GetName(), this);
    // The flags make the parser throw on malformed JSON and skip comments in it.
    nlohmann::json::parse(file.textAsset->text, nullptr, true, true).get_to(texts);
}

// With English and German supported, German selected and English as fallback, the row {"Yes", ""}
// gives "Yes": place 1 is empty, so place 0 is tried.
std::string LocalizationSettings::Find(const std::string& key) const {
    const auto row = texts.find(key);
    if (row == texts.end()) return key;
    for (Language language : {selectedLanguage, fallbackLanguage}) {
        const std::size_t place =
            std::ranges::find(supportedLanguages, language) - supportedLanguages.begin();
        // A row can be shorter than the list of languages, so the place is checked before it is
        // read.
        if (place < row->second.size() && !row->second[place].empty()) return row->second[place];
    }
    return key;
}

void LocalizationSettings::SelectLanguage(Language language) {
    // Must be set before the event, since listeners read the selected language while they handle
    // it.
    selectedLanguage = language;
    Localize();
}
