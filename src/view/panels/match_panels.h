#pragma once

#include <deque>
#include <optional>
#include <string>

#include "engine/object/component.h"
#include "engine/object/ref.h"

class BossEventPanel;

// Opens the panels that the match asks for: hands of cards, a boss's offers and introductions. Not while a script
// plays. What the player has not asked for comes neither between him and a fight nor under his finger.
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

    std::optional<int> _offeringWave;  // Whose boss waits for the player's answer,
    Ref<BossEventPanel> _offers;       // and the panel for that answer.
    std::deque<std::string> _waitShowSystemIntroQueue;
};
