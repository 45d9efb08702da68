#pragma once

#include <optional>
#include <string>

#include "engine/object/component.h"
#include "sim/math/fix.h"

class GameTimer;
class Siege;

// Announces the waves that set out. While a panel is open or a building is under attack the banner waits, and while the
// player is asked something, which it would close; after some seconds it is dropped, for its news is old.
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
    void TakeBack();

    const Siege& _siege;
    const GameTimer& _timer;
    std::optional<Banner> _waiting, _shown;
};
