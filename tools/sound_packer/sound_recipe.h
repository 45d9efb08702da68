#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "sound_packer/signals.h"

// An effect or an ambience, made of layers that are struck, plucked or blown.
struct SoundRecipe {
    // One of a body's resonant frequencies.
    struct Partial {
        float ratio, gain, life;  // Relative to the first partial.
    };
    struct Pitch {
        float from, to;  // In hertz. The pitch glides between them.
    };
    struct Layer {
        std::span<const Partial> partials;  // If empty, the layer is a band of noise.
        std::vector<Pitch> pitches;         // Each stroke takes the next pitch, and after the last one the first again.
        float at, rise, fade, every;        // In seconds.
        int times;
        float level, step;  // In decibels: the first stroke, and the change from each stroke to the next.
        float scatter;      // How irregular the strokes are, from 0 to 1.
        float narrow;       // The Q factor of the noise filter.
    };

    std::string key;
    float semitones = 0;  // Raises the pitch of all layers.
    float reverb = 0;
    float loop = 0;  // Length of the loop in seconds. 0 means that the sound plays once.
    std::vector<Layer> layers;
};

// On a mistake, throws std::runtime_error with `file` and the line.
std::vector<SoundRecipe> ReadSoundRecipes(std::string_view text, std::string_view file);

// The recipe's key seeds the random numbers, so that every build renders the same sound.
Signal RenderRecipe(const SoundRecipe& recipe);
