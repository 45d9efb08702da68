#pragma once

#include <deque>
#include <optional>
#include <string>

#include "engine/object/component.h"
#include "engine/object/ref.h"

class BossEventPanel;

// Opens the panels that the match asks for: cards, a boss's offers and introductions.
class MatchPanels : public Component {
private:
    void Started() override;
    void Updated() override;

    template <typename Event, typename Show>
    void OpenOn(Show show);
    void OfferWhenFree();
    bool IsPlayerFree() const;
    bool IsWaveNear() const;
    void ShowBossEvent();
    void ShowSystemIntro();

    std::optional<int> _offeringWave;  // The id of the wave whose boss waits for an answer.
    Ref<BossEventPanel> _offers;       // The panel with that boss's offers.
    std::deque<std::string> _waitShowSystemIntroQueue;
};
