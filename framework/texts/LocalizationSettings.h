#pragma once
#include <map>

#include "engine/assets/DataAsset.h"
#include "engine/assets/TextAsset.h"

enum class Language : std::int32_t {
    English,
    German,
    Spanish,
    Russian,
    Japanese,
    Korean,
    SimplifiedChinese,
    TraditionalChinese
};

// The languages that the game speaks, and the files with what it says: assets/languages.json.
class LocalizationSettings : public DataAsset {
public:
    enum class Format { Json, CommaSeparated };

    // For each key a list of texts, one for each of the supported languages.
    struct InputFile {
        static constexpr TypeName Stored{"FrameworkUtility",
                                         "Framework.Utility.LocalizationSettings+InputFile"};
        static void Describe(Description<InputFile>& type);

        Ref<TextAsset> textAsset;
        Format format = Format::Json;  // no other is read
    };

    struct LanguageEvent : Event<> {
        static constexpr TypeName Stored{"FrameworkUtility", "Engine.Event"};  // as saves know it
        static void Describe(Description<LanguageEvent>& type);

        Text typeName = None;  // only stored
    };

    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.LocalizationSettings"};
    static void Describe(Description<LocalizationSettings>& type);
    void OnAfterDeserialize();

    // The game's own. At the start it speaks as the device does, if it can.
    static LocalizationSettings* GetInstance();

    // In the selected language, or in the fallback where that has none. A key without texts stands for
    // itself.
    std::string Find(const std::string& key) const;
    void SelectLanguage(Language language);
    Language GetSelectedLanguage() const { return selectedLanguage; }

    LanguageEvent Localize;  // another language was selected

private:
    void Read(const InputFile& file);

    List<Language> supportedLanguages;
    Language selectedLanguage = Language::English, fallbackLanguage = Language::English;
    List<InputFile> inputFiles;
    std::map<std::string, std::vector<std::string>> texts;
};

template <>
inline constexpr auto EnumerationOf<Language> =
    Enumeration({"FrameworkUtility", "Framework.Utility.Language"}, {{"English", 0},
                                                                     {"German", 1},
                                                                     {"Spanish", 2},
                                                                     {"Russian", 3},
                                                                     {"Japanese", 4},
                                                                     {"Korean", 5},
                                                                     {"SimplifiedChinese", 6},
                                                                     {"TraditionalChinese", 7}});
template <>
inline constexpr auto EnumerationOf<LocalizationSettings::Format> =
    Enumeration({"FrameworkUtility", "Framework.Utility.LocalizationSettings+Format"},
                {{"Json", 0}, {"CommaSeparated", 1}});
