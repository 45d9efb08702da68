#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "sound_packer/signals.h"

// An effect or an ambience as layers of things that are struck, plucked or blown. content/README.md tells the words.
struct SoundRecipe {
    // One of the frequencies at which a body rings.
    struct Partial {
        float ratio, gain, life;  // Each as a part of the first one's.
    };
    struct Pitch {
        float from, to;  // In hertz; it glides.
    };
    struct Layer {
        std::span<const Partial> partials;  // Empty: a band of noise.
        std::vector<Pitch> pitches;         // Of the strokes in turn.
        float at, rise, fade, every;        // In seconds.
        int times;
        float level, step;  // In decibels: of the first stroke, and from each to the next.
        float scatter;      // How unevenly the strokes come, from 0 to 1.
        float narrow;       // The noise filter's Q.
    };

    std::string key;
    float semitones = 0;  // By which all layers are raised.
    float reverb = 0;
    float loop = 0;  // Its seconds, if it is one.
    std::vector<Layer> layers;
};

// Throws std::runtime_error, which names `file` and the line.
std::vector<SoundRecipe> ReadSoundRecipes(std::string_view text, std::string_view file);

// Chance is seeded by the key: each build sounds the same, and each variant a little different.
Signal RenderRecipe(const SoundRecipe& recipe);
