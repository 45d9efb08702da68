#pragma once

#include <vector>

#include "view/ui/framework/screens/ui_mutex_hide_handler.h"

// Hides signs over the town while its object exists.
class HudStandsBack : public Component {
public:
    std::vector<MutexUIType> signs = {MutexUIType::BuildingIssueIcon, MutexUIType::EnemyHintsView};
    bool forBuilding = false;  // Also hides most of the HUD, and prevents ordinary views from opening.

    RECORD(HudStandsBack, signs, forBuilding)

private:
    void Created() override;
    void Destroyed() override;
};
