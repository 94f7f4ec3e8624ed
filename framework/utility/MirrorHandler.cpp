/*
 * Chooses once, on the first frame and by the device's memory, which of two objects stays. With
 * 600 megabytes or more the dummy is destroyed; below that the reflection is, and the dummy is
 * switched on.
 */
#include "framework/utility/MirrorHandler.h"

#include "engine/device/Machine.h"
#include "serializer/WithoutSavedForm.h"

namespace {
constexpr int EnoughMemory = 600;  // megabytes
}

void MirrorHandler::Describe(Description<MirrorHandler>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("reflection", &MirrorHandler::reflection)
        .SceneOnly("dummyObject", &MirrorHandler::dummyObject);
}

void MirrorHandler::OnFirstFrame() {
    if (Machine::GetMemory() >= EnoughMemory) return Destroy(dummyObject);
    Destroy(reflection);
    if (dummyObject) dummyObject->SetActive(true);
}
