/*
 * Gives a text box another place, font size and line spacing in languages that have an entry.
 */
#include "framework/texts/LocalizedTextException.h"

#include "engine/objects/RectTransform.h"
#include "engine/ui/TextBox.h"

void LocalizedTextException::FormatException::Describe(Description<FormatException>& type) {
    type.Saved("Language", &FormatException::language)
        .Saved("TextPosition", &FormatException::textPosition)
        .Saved("FontSize", &FormatException::fontSize)
        .Saved("FontSpacing", &FormatException::fontSpacing);
}

void LocalizedTextException::Describe(Description<LocalizedTextException>& type) {
    type.Extends<Component>().Saved("Languages", &LocalizedTextException::Languages);
}

void LocalizedTextException::Format(TextBox& text) const {
    const auto* settings = LocalizationSettings::GetInstance();
    const FormatException* format = settings ? GetCorrectFormat(settings->GetSelectedLanguage()) : nullptr;
    // Without an entry the box is left untouched.
    if (!format) return;
    // An entry replaces all three values at once, so each must be filled in, even one that does
    // not differ: a fontSize left at its default would set 0.
    text.GetPlace().SetAnchoredPosition(format->textPosition);
    text.fontSize = format->fontSize;
    text.lineSpacing = format->fontSpacing;
}

// The first entry for a language counts. The pointer leads into Languages and holds until that
// list changes.
const LocalizedTextException::FormatException* LocalizedTextException::GetCorrectFormat(
    Language language) const {
    const auto found = std::ranges::find(Languages, language, &FormatException::language);
    return found == Languages.end() ? nullptr : &*found;
}
