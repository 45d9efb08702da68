#pragma once

#include <optional>
#include <string>

#include "engine/object/component.h"
#include "sim/math/fix.h"

class GameTimer;
class Siege;

// Announces the waves that set out, and in a battle the next opponent. During a fight, shows most of them as a line
// among the messages instead. A banner that would be hidden waits, for at most MessageView::NewsFor seconds.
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
