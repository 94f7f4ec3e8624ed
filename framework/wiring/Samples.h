/*
 * Declares four components that consist of saved data only: fields, the stored type name, and a
 * Describe that lists the fields. None of them overrides a callback, so they have no behaviour of
 * their own. Types nested in them carry stored names too, joined to the outer name with a plus
 * sign.
 */
#pragma once
#include "framework/utility/PairedLists.h"
#include "framework/wiring/DynamicGetters.h"

// Components that rooms of other apps may hold. They do nothing; we keep what saves know of them.

class SceneListSample : public Component {
public:
    struct Scene {
        static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.SceneListSample+Scene", true};
        static void Describe(Description<Scene>& type);

        Text name = None;
        bool shouldLoad = false;
    };

    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.SceneListSample"};
    static void Describe(Description<SceneListSample>& type);

    // The entries are held by value, so each scene is part of this component's own data.
    List<Scene> scenes;
};

class CrossSceneSample : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.CrossSceneSample"};
    static void Describe(Description<CrossSceneSample>& type);

    CrossSceneReference crossSceneReference;
};

class DictionarySample : public Component {
public:
    // Adds nothing to the map but a stored name of its own; Colors does the same.
    struct Strings : PairedMap<Text, Text> {
        static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.DictionarySample+Strings"};
    };
    // The keys are references to objects, not texts.
    struct Colors : PairedMap<Ref<Object>, Color> {
        static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.DictionarySample+Colors"};
    };

    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.DictionarySample"};
    static void Describe(Description<DictionarySample>& type);

    Strings strings;
    Colors colors;
};

class FrawmeworkEventMonoBehaviourTest : public Component {
public:
    // The spelling is part of the stored name, and unlike its neighbours it has no namespace in
    // front.
    static constexpr TypeName Stored{"FrameworkUtility", "FrawmeworkEventMonoBehaviourTest"};
    static void Describe(Description<FrawmeworkEventMonoBehaviourTest>& type);

    FrameworkEventListener listener;
    int test = 0;
};
