#pragma once

#include <memory>
#include <vector>

#include "engine/sound/audio_device.h"

// The machine's speakers, through OpenAL. Null where there are no speakers; the log says so.
std::unique_ptr<AudioDevice> OpenSpeakers();

// An audio device that mixes into memory, and only when Render is called.
class LoopbackSpeakers : public AudioDevice {
public:
    // Mixes the next frames and returns their samples, left before right.
    virtual std::vector<float> Render(int frames) = 0;
};
std::unique_ptr<LoopbackSpeakers> OpenLoopbackSpeakers(int sampleRate);
