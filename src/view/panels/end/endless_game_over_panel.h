#pragma once

#include "view/panels/end/game_over_pages.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The end of an endless run, after a lost level or when the player gives up the run.
class EndlessGameOverPanel : public EUIBasePanel {
public:
    Ref<GameOverPages> pages;
    Ref<Object> HideBtn;

    // Saves the result before the panel appears.
    Task<> Init(bool abandonGame);

    RECORD_OF_BASE(EndlessGameOverPanel, EUIBasePanel, pages, HideBtn)

private:
    void OnAwake() override;
    void ExitPanel();
};
