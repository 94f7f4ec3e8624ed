#pragma once
#include "engine/objects/Component.h"

// Spares small devices the rendering of a mirror image: they get its cheap replacement.
class MirrorHandler : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.MirrorHandler"};
    static void Describe(Description<MirrorHandler>& type);
    void OnFirstFrame() override;

    Ref<GameObject> reflection, dummyObject;
};
