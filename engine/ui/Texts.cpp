/*
 * Finds the text of a key in the selected language and keeps text boxes up to date with it. The
 * language and the event that tells of its change are shared by the whole program and made at
 * first use. SelectLanguage changes the first and raises the second, upon which each LocalizedText
 * that has been created looks up its key again.
 */
#include "engine/ui/Texts.h"

#include <SDL.h>

#include "engine/assets/Assets.h"
#include "engine/ui/TextBox.h"

namespace {

std::string AskDevice() {
    // SDL gives one block of memory for the whole list, to be freed with SDL_free. It may be null,
    // and an entry with a null language marks its end, so both are tested. Only the first, most
    // wanted language counts, without its country.
    std::unique_ptr<SDL_Locale, void (*)(void*)> wanted(SDL_GetPreferredLocales(), SDL_free);
    return wanted && wanted->language ? wanted->language : "";
}

std::string& Selected() {
    // The device is asked once, at the first call. Later changes come only through SelectLanguage.
    static std::string language = AskDevice();
    return language;
}

Event<>& LanguageSelected() {
    static Event<> event;
    return event;
}

}  // namespace

void TextTable::Row::Describe(Description<Row>& type) {
    type.SceneOnly("key", &Row::key).SceneOnly("texts", &Row::texts);
}

void TextTable::Describe(Description<TextTable>& type) {
    type.Extends<DataAsset>()
        .SceneOnly("languages", &TextTable::languages)
        .SceneOnly("rows", &TextTable::rows);
}

void TextTable::SelectLanguage(std::string language) {
    Selected() = std::move(language);
    // Raised after the language is stored, because the listeners read it at once through Find.
    LanguageSelected()();
}

std::string TextTable::Find(const std::string& key) {
    const auto* table = Assets::Load<TextTable>("texts.json");
    if (!table) return key;
    auto row = std::ranges::find(table->rows, key, &Row::key);
    // Without a table, a row or any text the key itself is returned, so a gap shows on the screen
    // as its key.
    if (row == table->rows.end() || row->texts.empty()) return key;
    // The position of the language in the table's list is also the position of its text in a row.
    // With en, de and fr listed and only two texts in the row, fr has index 2, which is not below
    // 2, so the text at 0 is taken. An empty text falls back in the same way.
    const std::size_t language = std::ranges::find(table->languages, Selected()) - table->languages.begin();
    const bool isThere = language < row->texts.size() && !row->texts[language].empty();
    return row->texts[isThere ? language : 0];
}

void LocalizedText::Describe(Description<LocalizedText>& type) {
    type.Extends<Component>()
        .SceneOnly("key", &LocalizedText::key)
        .Designers("SetKey", &LocalizedText::SetKey);
}

void LocalizedText::OnCreated() {
    // The event tells only of later choices, so the first text is written right here.
    LanguageSelected() += {this, &LocalizedText::Write};
    Write();
}

void LocalizedText::SetKey(const Text& newKey) {
    key = newKey;
    Write();
}

void LocalizedText::Write() {
    auto* box = GetComponent<TextBox>();
    // With an empty key the box keeps the text it has, also after SetKey.
    if (box && !key.empty()) box->text = TextTable::Find(key);
}
