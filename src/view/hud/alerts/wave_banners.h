#pragma once

#include <optional>
#include <string>

#include "engine/object/component.h"
#include "sim/math/fix.h"

class GameTimer;
class Siege;

// Announces the waves that set out, and in a battle the next opponent.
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
