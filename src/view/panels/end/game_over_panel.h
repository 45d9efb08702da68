#pragma once

#include "view/panels/end/game_over_pages.h"
#include "view/ui/framework/screens/panel_base.h"

// The end of every match but an endless level and a battle of players.
class GameOverPanel : public PanelBase {
public:
    Ref<GameOverPages> pages;
    Ref<Object> WinUIParticle, LoseUIParticle;
    Ref<Label> difficultyText;
    Ref<Object> damageRecord;

    // The result is on the disk before anything is seen. What ends without a last fight says why, the key of a text.
    Task<> Init(bool win, std::string_view reason = {});

    RECORD_OF_BASE(GameOverPanel, PanelBase, pages, WinUIParticle, LoseUIParticle, difficultyText, damageRecord)

private:
    void OnAwake() override;

    Task<> FinishMatch();
    void ShowDifficulty();
    Task<> ExitPanel();

    std::optional<GameEndResult> _result;
};
