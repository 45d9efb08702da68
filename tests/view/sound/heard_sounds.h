#pragma once

#include <string>
#include <vector>

#include "engine/object/scenes.h"
#include "engine/sound/audio_source.h"

inline std::vector<std::string> HeardSounds(Scope& app) {
    std::vector<std::string> keys;
    for (const Ref<AudioSource>& source : app.Need<Scenes>().KeptRoot().GetAllWithin<AudioSource>()) {
        if (source->IsPlaying()) keys.push_back(source->GetObject().name);
    }
    return keys;
}
