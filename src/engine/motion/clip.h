#pragma once

#include <string>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/record/record.h"

// A field of a model or a screen element, and the curve that it follows in a clip. In curves and events, times run from
// 0 at the start of the clip to 1 at its end.
struct ClipTrack {
    std::string field;
    Curve curve;
    RECORD(ClipTrack, field, curve)
};

struct ClipEvent {
    float time = 0;
    std::string method, argument;
    RECORD(ClipEvent, time, method, argument)
};

// An animation as data: fields that follow curves, and methods that are called at certain times.
struct Clip {
    std::string name;
    float length = 0;  // In seconds.
    bool loop = false;
    bool unscaled = false;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events;
    RECORD(Clip, name, length, loop, unscaled, tracks, events)

    static constexpr float BeforeStart = -1;

    // Calls visit(event) for the events after one time and up to another, which may be in the next loop.
    template <typename Visit>
    void ForEachEvent(float after, float until, const Visit& visit) const {
        if (until < after) {
            ForEachEvent(after, 1, visit);
            after = BeforeStart;
        }
        for (const ClipEvent& event : events) {
            if (event.time > after && event.time <= until) visit(event);
        }
    }
};
