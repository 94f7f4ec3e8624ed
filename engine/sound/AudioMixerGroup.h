#pragma once
#include "engine/objects/Object.h"

// Sources keep the group they were given; all are mixed alike.
class AudioMixerGroup : public Object {
public:
    static void Describe(Description<AudioMixerGroup>& type) { type.Extends<Object>(); }
};
