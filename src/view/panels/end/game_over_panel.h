#pragma once

#include "view/panels/end/game_over_pages.h"
#include "view/ui/framework/screens/panel_base.h"

// The end of a match, also of the replay of a battle between players. Endless levels and the battles themselves have
// panels of their own.
class GameOverPanel : public PanelBase {
public:
    Ref<GameOverPages> pages;
    Ref<Object> WinUIParticle, LoseUIParticle;
    Ref<Label> difficultyText;
    Ref<Object> damageRecord;

    // Saves the result before the panel appears. `reason`, a text's key, tells why a match ended without a last fight.
    Task<> Init(bool win, std::string_view reason = {});

    RECORD_OF_BASE(GameOverPanel, PanelBase, pages, WinUIParticle, LoseUIParticle, difficultyText, damageRecord)

private:
    void OnAwake() override;

    Task<> FinishMatch();
    void ShowDifficulty();
    Task<> ExitPanel();

    std::optional<GameEndResult> _result;
};
