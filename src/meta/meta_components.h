#pragma once

#include "view/view_components.h"

class Scope;

// Each function registers the components of one folder's screens, so that templates can name them.
ComponentList RegisterAccountWindows, RegisterCardsScreens, RegisterEndlessScreens, RegisterHeroesScreens,
    RegisterLettersScreens, RegisterLevelsScreens, RegisterMallScreens, RegisterMenu, RegisterPageWindows,
    RegisterPaymentWindows, RegisterPlayersScreens, RegisterPrivacyWindows, RegisterProgressScreens,
    RegisterRealNameWindows, RegisterRewardScreens, RegisterRoomsScreens, RegisterStartScreens, RegisterStoryScreens,
    RegisterWindows;

// Each function lets events open screens of one folder, such as screens/cards.
using ScreenOpener = void(Scope& app);
ScreenOpener OpenCardsScreens, OpenHeroesScreens, OpenLevelsScreens, OpenMallScreens, OpenPlayersScreens,
    OpenStoryScreens;
