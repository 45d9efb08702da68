#pragma once

#include "view/panels/end/game_over_pages.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The end of an endless run: after a lost level, or given up between two, also in the menu.
class EndlessGameOverPanel : public EUIBasePanel {
public:
    Ref<GameOverPages> pages;
    Ref<Object> HideBtn;

    // The result is on the disk before anything is seen.
    Task<> Init(bool abandonGame);

    RECORD_OF_BASE(EndlessGameOverPanel, EUIBasePanel, pages, HideBtn)

private:
    void OnAwake() override;
    void ExitPanel();
};
