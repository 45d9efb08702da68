#pragma once

#include "view/panels/end/game_over_pages.h"
#include "view/ui/framework/screens/panel_base.h"

// Shows how a match or a replay ended. MatchOutcome chooses between this panel and others.
class GameOverPanel : public PanelBase {
public:
    Ref<GameOverPages> pages;
    Ref<Object> WinUIParticle, LoseUIParticle;
    Ref<Label> difficultyText;
    Ref<Object> damageRecord;

    // `reason` is the key of a text that tells why the match was broken off. Empty if it was played to its end.
    Task<> Init(bool win, std::string_view reason = {});

    RECORD_OF_BASE(GameOverPanel, PanelBase, pages, WinUIParticle, LoseUIParticle, difficultyText, damageRecord)

private:
    void OnAwake() override;

    Task<> FinishMatch();
    void ShowDifficulty();

    std::optional<GameEndResult> _result;
};
