/*
 * Keeps a text box in step with the selected language: Write runs at creation, on every Localize
 * event and after a new key.
 */
#include "framework/texts/LocalizedText.h"

#include "engine/ui/TextBox.h"

void LocalizedText::Describe(Description<LocalizedText>& type) {
    type.Extends<Component>()
        .Saved("format", &LocalizedText::format)
        .Saved("_key", &LocalizedText::key)
        .Designers("SetKey", &LocalizedText::SetKey);
}

void LocalizedText::OnCreated() {
    if (auto* settings = LocalizationSettings::GetInstance())
        settings->Localize += {this, &LocalizedText::Write};
    Write();
}

void LocalizedText::SetKey(const Text& newKey) {
    key = newKey;
    Write();
}

void LocalizedText::Write() {
    auto* box = GetComponent<TextBox>();
    const auto* settings = LocalizationSettings::GetInstance();
    // With an empty key the box keeps the text it has.
    if (!box || !settings || key.empty()) return;
    box->text = settings->Find(key);
    if (format) format->Format(*box);
}
