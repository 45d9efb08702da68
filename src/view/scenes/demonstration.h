#pragma once

#include "engine/base/scope.h"
#include "sim/match/script.h"

// Plays the scene's match in the player's place until he touches the screen.
class Demonstration : public Owner {
public:
    explicit Demonstration(Scope& scene);

    bool IsPlaying() const { return _isPlaying; }

private:
    Script _script;
    bool _isPlaying = true;
};
