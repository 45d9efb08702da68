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

// Hides its object in other game modes, and in replays unless `inReplays` is set.
class OnlyIn : public Component {
public:
    GameMode mode = GameMode::Alone;
    bool inReplays = false;

    RECORD(OnlyIn, mode, inReplays)

private:
    void Started() override;
};

class HeadquarterBtn : public Component {
    void Created() override;
};

// Lets the next wave of an endless run come at once. Only shown while a wave is near.
class SkipTimeBtn : public Component {
    void Created() override;
    void Started() override;
    void Refresh() const;
    void Ask() const;
};
