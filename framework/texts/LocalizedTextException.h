#pragma once
#include "engine/objects/Component.h"
#include "framework/texts/LocalizationSettings.h"

class TextBox;

// Where a text has another place or size in some languages.
class LocalizedTextException : public Component {
public:
    struct FormatException {
        static constexpr TypeName Stored{"FrameworkUtility", "LocalizedTextException+FormatException"};
        static void Describe(Description<FormatException>& type);

        Language language = Language::English;
        Vector3 textPosition;  // on its panel
        int fontSize = 0;
        float fontSpacing = 1;  // from line to line
    };

    static constexpr TypeName Stored{"FrameworkUtility", "LocalizedTextException"};
    static void Describe(Description<LocalizedTextException>& type);

    void Format(TextBox& text) const;  // for the selected language, if that is one of them
    const FormatException* GetCorrectFormat(Language language) const;

    List<FormatException> Languages;
};
