#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// A piece of music, written in numbered notation with four beats a bar. content/README.md tells the signs.
struct Score {
    struct Note {
        float beat, beats;
        int key;  // As in MIDI.
        float level;
        bool tremolo = false;
    };
    struct Voice {
        int program = 0;         // Of General MIDI, from 0.
        std::vector<int> drums;  // The keys of the drum kit that the digits stand for, if it is one.
        int octave = 0;
        float level = 0;  // In decibels, of its loudest passage.
        float pan = 0;    // From -1, left, to 1.
        float ring = 0;   // Beats that each note sounds on, like an undamped string.
        float soft = 0;   // Its overtones are softened above so many hertz; 0: not at all.
        std::vector<Note> notes;
    };

    float tempo = 100;  // Beats a minute.
    float reverb = 0;
    float beats = 0;  // After so many it begins again.
    std::map<std::string, Voice> voices;

    double SecondsAt(float beat) const { return double(beat) * 60 / tempo; }
};

// Throws std::runtime_error, which names `file` and the line.
Score ReadScore(std::string_view text, std::string_view file);
