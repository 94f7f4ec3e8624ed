/*
 * Writes text tables and a settings file, loads a scene with one title bound to a key, and checks
 * that its text and style follow the selected language. The constructor writes the files before
 * Show loads the scene. The tests then switch languages through the one LocalizationSettings
 * instance and read the box again.
 */
#include "engine/objects/RectTransform.h"
#include "engine/ui/TextBox.h"
#include "framework/texts/LocalizedText.h"
#include "tests/GameWithFiles.h"

namespace {

class Localization : public GameWithFiles {
protected:
    Localization() {
        // The texts stand in the order of _supportedLanguages: English, then German. With its
        // German text empty, "ball" falls back to "Ball".
        Write("texts.jsonc", R"({"hello": ["Hello", "Hallo"], "ball": ["Ball", ""]} // no more)");
        Write("old.jsonc", "hello;Hola");
        Write("languages.json", R"({
            "type": "LocalizationSettings", "_supportedLanguages": ["English", "German"],
            "_inputFiles": [{"_textAsset": "texts.jsonc"}, {"_textAsset": "old.jsonc", "_format": "CommaSeparated"}]
        })");
    }
    // A text that is written smaller in German.
    TextBox& Show() const {
        return *LoadScene(R"({
            "name": "Title", "RectTransform": {}, "TextBox": {"fontSize": 40},
            "LocalizedText": {"_key": "hello", "format": "Title"},
            "LocalizedTextException": {"Languages": [{"Language": "German", "TextPosition": [3, 4, 0], "FontSize": 30}]}
        })")
                    .GetRoots()[0]
                    ->GetComponent<TextBox>();
    }
};

}  // namespace

TEST_F(Localization, TextsFollowTheSelectedLanguage) {
    TextBox& box = Show();
    auto& localized = *box.GetComponent<LocalizedText>();
    LocalizationSettings& settings = *LocalizationSettings::GetInstance();
    // The second file is declared as CommaSeparated, so it yields a warning instead of texts, and
    // loading goes on.
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Texts are read from JSON alone: old"));
    settings.SelectLanguage(Language::German);
    EXPECT_EQ(box.text, "Hallo");
    // Korean is not among the supported languages, so the English text is shown.
    settings.SelectLanguage(Language::Korean);
    EXPECT_EQ(box.text, "Hello");
    settings.SelectLanguage(Language::German);
    localized.SetKey("ball");
    EXPECT_EQ(box.text, "Ball");
    localized.SetKey("No such key");
    EXPECT_EQ(box.text, "No such key");
}

TEST_F(Localization, ALongTextIsWrittenSmaller) {
    TextBox& box = Show();
    LocalizationSettings::GetInstance()->SelectLanguage(Language::English);
    EXPECT_EQ(box.fontSize, 40);
    LocalizationSettings::GetInstance()->SelectLanguage(Language::German);
    EXPECT_EQ(box.fontSize, 30);
    // The exception for German names no line spacing, which stays at 1.
    EXPECT_EQ(box.lineSpacing, 1);
    EXPECT_EQ(box.GetPlace().GetAnchoredPosition(), Vector2(3, 4));
}
