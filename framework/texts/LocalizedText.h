#pragma once
#include "framework/texts/LocalizedTextException.h"

// Writes the text of a key on the text box beside it, in the selected language.
class LocalizedText : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.LocalizedText"};
    static void Describe(Description<LocalizedText>& type);
    void OnCreated() override;

    const Text& GetKey() const { return key; }
    void SetKey(const Text& newKey);

    Ref<LocalizedTextException> format;

private:
    void Write();

    Text key;
};
