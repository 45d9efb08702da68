#pragma once

#include <optional>
#include <string>

#include "engine/object/component.h"
#include "sim/math/fix.h"

class GameTimer;
class Siege;

// Announces the waves that set out, and in a battle the next opponent. In a fight, or while the player is asked
// something that a banner would close, the news is a line among the messages: a warning only gives way once buildings
// are hit. While it would not be seen it waits, and is dropped after some seconds.
class WaveBanners : public Component {
public:
    explicit WaveBanners(Scope& scene);

private:
    struct Banner {
        std::string text;
        bool isWarning = false;
        Fix told;
    };

    void Updated() override;
    bool IsInSight() const;
    void TakeBack();

    const Siege& _siege;
    const GameTimer& _timer;
    std::optional<Banner> _waiting, _shown;
};
