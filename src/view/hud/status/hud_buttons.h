#pragma once

#include <string>

#include "engine/ui/controls/button.h"
#include "sim/core/match_setup.h"

// Opens a panel: {"PanelBtn": {"panel": "building_select_panel"}}.
class PanelBtn : public Component {
public:
    std::string panel;

    RECORD(PanelBtn, panel)

private:
    void Created() override;
};

// Takes its object away in all other games, and in replays unless there is something to look at:
// {"OnlyIn": {"mode": "battle"}}.
class OnlyIn : public Component {
public:
    GameMode mode = GameMode::Alone;
    bool inReplays = false;

    RECORD(OnlyIn, mode, inReplays)

private:
    void Started() override;
};

// Brings the view home.
class HeadquarterBtn : public Component {
    void Created() override;
};

// Lets the next wave of an endless run come at once. It is there while a wave is near.
class SkipTimeBtn : public Component {
    void Created() override;
    void Started() override;
    void Refresh() const;
    void Ask() const;
};
