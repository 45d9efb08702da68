#pragma once

#include <optional>
#include <string>

#include "engine/object/component.h"
#include "sim/math/fix.h"

class GameTimer;
class Siege;

// Announces the waves that set out, and in a battle the next opponent. During a fight, or while a banner would close a
// question to the player, the news is a line among the messages instead of a banner. A warning is still a banner during
// a fight, until buildings are hit. News that would be covered waits, and is dropped after some seconds.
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
