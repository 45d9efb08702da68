#pragma once

#include <string>

#include "engine/ui/controls/button.h"

// Opens a panel: {"PanelBtn": {"panel": "building_select_panel"}}. Some are only for matches with others.
class PanelBtn : public Component {
public:
    enum class Games { All, Cooperation, Battle };

    std::string panel;
    Games shownIn = Games::All;

    RECORD(PanelBtn, panel, shownIn)

private:
    void Created() override;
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
