#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// The place of the player's ears in the scene, for spatial sounds. The app has one AudioListener.
struct AudioListener {
    Ref<Object> listener;  // Absent while no object listens.
    float volume = 1;      // A factor on all sounds.
};

class AudioListenerUtil : public Component {
    void Created() override { GetScope().Need<AudioListener>().listener = GetObject(); }
};
