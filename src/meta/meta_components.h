#pragma once

#include "view/view_components.h"

// What templates can name of the menu's screens. Each folder has a list of its own, as those of view have.
ComponentList RegisterLettersScreens, RegisterMenu, RegisterPageWindows, RegisterPlayersScreens, RegisterPrivacyWindows,
    RegisterProgressScreens, RegisterRewardScreens, RegisterStartScreens, RegisterWindows;
