#pragma once

#include <vector>

#include "view/ui/framework/screens/ui_mutex_hide_handler.h"

// Clears the view of the town for as long as its object is there.
class HudStandsBack : public Component {
public:
    std::vector<MutexUIType> signs = {MutexUIType::BuildingIssueIcon, MutexUIType::EnemyHintsView};
    bool forBuilding = false;  // Hides most of the HUD, too, and lets no view open: see UIViewSystem.

    RECORD(HudStandsBack, signs, forBuilding)

private:
    void Created() override;
    void Destroyed() override;
};
