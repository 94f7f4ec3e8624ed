/*
 * Plain data without logic: a component with a list of entries, each holding one percentage that
 * starts at 0.
 */
#pragma once
#include "engine/objects/Component.h"
#include "serializer/WithoutSavedForm.h"

// Carries shares of a palette for whoever asks.
class PaletteColorizerHelper : public Component {
public:
    struct Index {
        static constexpr TypeName Stored{"Services", "PaletteColorizerHelper+Index"};
        static void Describe(Description<Index>& type) { type.SceneOnly("percent", &Index::percent); }

        float percent = 0;
    };

    static constexpr TypeName Stored{"Services", "PaletteColorizerHelper"};
    static void Describe(Description<PaletteColorizerHelper>& type) {
        // Each level registers its own field by name: the list here, the percentage in Index.
        type.Extends<Component, WithoutSavedForm>().SceneOnly("indexes", &PaletteColorizerHelper::indexes);
    }

    Array<Index> indexes;
};
