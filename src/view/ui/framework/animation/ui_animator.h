#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/clip_player.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

// Short animations that a template defines as curves, and that code plays by name. They run in unscaled time.
//
//     "UIAnimator": {"clips": [{"name": "HasNewInfo", "length": 0.8, "loop": true,
//                               "tracks": [{"field": "badge.scale", "points": [[0, 1], [0.5, 1.2], [1, 1]]}]}]}
//
// The fields are scale, scaleX, scaleY, moveX, moveY, turn and alpha. "badge.scale" is the scale of the child "badge".
class UIAnimator : public Component {
public:
    struct Track {
        std::string field;
        std::vector<Vector2> points;  // x is the time from 0 to 1, and y the value.
        RECORD(Track, field, points)
    };
    struct Drawn {
        std::string name;
        float length = 0;
        bool loop = false;
        std::vector<Track> tracks;
        RECORD(Drawn, name, length, loop, tracks)
    };

    // Replaces the last clip. Starts at `from`, between 0 and 1. Unknown names are ignored.
    void Play(std::string_view clip, float from = 0) { Player().Restart(clip, from); }

    // Setting a flag plays the clip with its name. Clearing it ends the clip and shows its start.
    void SetFlag(std::string_view flag, bool set) { Player().SetFlag(flag, set); }

    // Stores a number by its name. 0 until it is set.
    void SetNumber(const std::string& name, double value) { _numbers[name] = value; }
    double GetNumber(const std::string& name) const { return _numbers.contains(name) ? _numbers.at(name) : 0; }

    // In seconds; 0 for an unknown name.
    float GetAnimationClipLength(std::string_view clip) { return Player().Length(clip); }

private:
    void Created() override { Player(); }

    ClipPlayer& Player();
    ClipPlayer::FieldSetter FindField(const std::string& field) const;

    std::vector<Drawn> _clips;
    std::optional<ClipPlayer> _player;
    std::map<std::string, double> _numbers;

public:
    RECORD(UIAnimator, _clips)
};
