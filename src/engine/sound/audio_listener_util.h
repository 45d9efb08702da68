#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Where the player's ears are: sounds in the world are as loud as they are near to it. The app has one.
struct AudioListener {
    Ref<Object> listener;  // Absent while no object listens.
    float volume = 1;      // A factor on all that is heard.
};

// Makes its object the listener, in place of any before it.
class AudioListenerUtil : public Component {
    void Created() override { GetScope().Need<AudioListener>().listener = GetObject(); }
};
