/*
 * Lists the saved fields of four sample components and of the scene record that one of them holds.
 * Each Describe ties a stored name to a member, so a member can be renamed here while its stored
 * name stays.
 */
#include "framework/wiring/Samples.h"

// Scene is a plain record inside a list, not a component, so it extends nothing.
void SceneListSample::Scene::Describe(Description<Scene>& type) {
    type.Saved("name", &Scene::name).Saved("shouldLoad", &Scene::shouldLoad);
}

void SceneListSample::Describe(Description<SceneListSample>& type) {
    type.Extends<Component>().Saved({"scenes", 0x7222511e}, &SceneListSample::scenes);
}

void CrossSceneSample::Describe(Description<CrossSceneSample>& type) {
    type.Extends<Component>().Saved({"crossSceneReference", 0x5e33149a},
                                    &CrossSceneSample::crossSceneReference);
}

void DictionarySample::Describe(Description<DictionarySample>& type) {
    type.Extends<Component>()
        .Saved({"strings", 0x3e63d7f9}, &DictionarySample::strings)
        .Saved({"colors", 0x09f194c9}, &DictionarySample::colors);
}

void FrawmeworkEventMonoBehaviourTest::Describe(Description<FrawmeworkEventMonoBehaviourTest>& type) {
    type.Extends<Component>()
        .Saved("listener", &FrawmeworkEventMonoBehaviourTest::listener)
        .Saved("test", &FrawmeworkEventMonoBehaviourTest::test);
}
