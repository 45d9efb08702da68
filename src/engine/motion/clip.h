#pragma once

#include <string>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/record/record.h"

// A field of a model or a screen element that follows a curve.
struct ClipTrack {
    std::string field;
    Curve curve;  // The field's value over the clip's time, which runs from 0 to 1.
    RECORD(ClipTrack, field, curve)
};

struct ClipEvent {
    float time = 0;  // From 0 at the clip's start to 1 at its end.
    std::string method, argument;
    RECORD(ClipEvent, time, method, argument)
};

// An animation as data: fields that follow curves, and events at certain times.
struct Clip {
    std::string name;
    float length = 0;  // In seconds.
    bool loop = false;
    bool unscaled = false;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events;
    RECORD(Clip, name, length, loop, unscaled, tracks, events)

    static constexpr float BeforeStart = -1;

    // Visits the events after `after` and up to `until`. If `until` is smaller, it is a time in the next loop.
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
