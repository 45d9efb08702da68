#pragma once

#include <string>

#include "view/ui/framework/screens/screen_base.h"

// A panel of a match, which PanelSystem opens.
class PanelBase : public ScreenBase {
public:
    bool pauseGaming = false;
    bool showBlackCover = false;

    // A tap on the cover closes the panel only if both are set.
    bool closeWhenClickBlackCover = true, closeWhenClickSpace = true;
    bool closeWhenCameraMove = false;
    bool popPanelWhenOpen = true;  // Replaces the top panel.

    bool hideMainBtn = false, hideShortCutBtn = false, hideGroupBtn = false, hideCrazyBtn = false, hideSysBtn = false;
    bool hideResourcePanel = false, hideGameCtrlPanel = false, hideSeriousPromoptionPanel = false, hideMiniMap = false;

    std::string key;  // The name of its template.

    RECORD_OF_BASE(PanelBase, ScreenBase, pauseGaming, showBlackCover, closeWhenClickBlackCover, closeWhenClickSpace,
                   closeWhenCameraMove, popPanelWhenOpen, hideMainBtn, hideShortCutBtn, hideGroupBtn, hideCrazyBtn,
                   hideSysBtn, hideResourcePanel, hideGameCtrlPanel, hideSeriousPromoptionPanel, hideMiniMap)

protected:
    // Called once, after the panel has left the stack.
    virtual void DestroySelf() { DieAndDestroy(); }

private:
    void Created() final {
        OnAwake();
        PlayBirth();
    }
    void FinishClosing() final { DestroySelf(); }
};
