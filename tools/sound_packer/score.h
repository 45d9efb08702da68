#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// A piece of music in numbered notation, with four beats a bar. See content/README.md.
struct Score {
    struct Note {
        float beat, beats;
        int key;  // The MIDI key.
        float level;
        bool tremolo = false;
    };
    struct Voice {
        int program = 0;         // The General MIDI program, from 0.
        std::vector<int> drums;  // For a drum kit: the key that each digit plays.
        int octave = 0;
        float level = 0;  // The loudness of the loudest moment, in decibels.
        float pan = 0;    // From -1 (left) to 1 (right).
        float ring = 0;   // How long each note rings on, in beats, like an undamped string.
        float soft = 0;   // The cutoff of a low-pass filter, in hertz. 0 means no filter.
        std::vector<Note> notes;
    };

    float tempo = 100;  // In beats a minute.
    float reverb = 0;
    float beats = 0;  // The length of the loop, in beats.
    std::map<std::string, Voice> voices;

    double SecondsAt(float beat) const { return double(beat) * 60 / tempo; }
};

// On a mistake, throws std::runtime_error with the name of the file.
Score ReadScore(std::string_view text, std::string_view file);
