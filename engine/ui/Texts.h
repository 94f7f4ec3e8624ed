#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/objects/Component.h"

// What the game says, in all its languages: assets/texts.json.
class TextTable : public DataAsset {
public:
    struct Row {
        static constexpr TypeName Stored{"Engine", "Engine.TextTable+Row"};
        static void Describe(Description<Row>& type);

        Text key;
        Array<Text> texts;  // one for each language
    };

    static constexpr TypeName Stored{"Engine", "Engine.TextTable"};
    static void Describe(Description<TextTable>& type);

    // In the selected language, or in the first where that has none. A key without texts stands for itself.
    static std::string Find(const std::string& key);
    static void SelectLanguage(std::string language);  // "de"; at the start the device's own

    Array<Text> languages;
    Array<Row> rows;
};

// Writes the text of a key on the text box beside it.
class LocalizedText : public Component {
public:
    static constexpr TypeName Stored{"Engine", "Engine.LocalizedText"};
    static void Describe(Description<LocalizedText>& type);
    void OnCreated() override;

    const Text& GetKey() const { return key; }
    void SetKey(const Text& newKey);

private:
    void Write();

    Text key;
};
