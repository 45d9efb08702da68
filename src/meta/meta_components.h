#pragma once

#include "view/view_components.h"

class Scope;

// Each function registers a group of components, so that templates can name them.
ComponentList RegisterAccountWindows, RegisterCardsScreens, RegisterEndlessScreens, RegisterHeroesScreens,
    RegisterLettersScreens, RegisterLevelsScreens, RegisterMallScreens, RegisterMenu, RegisterPageWindows,
    RegisterPaymentWindows, RegisterPlayersScreens, RegisterPrivacyWindows, RegisterProgressScreens,
    RegisterRealNameWindows, RegisterRewardScreens, RegisterRoomsScreens, RegisterStartScreens, RegisterStoryScreens,
    RegisterWindows;

// Each function makes certain events open screens. SHOW_CARD, for example, shows a card.
using ScreenOpener = void(Scope& app);
ScreenOpener OpenCardsScreens, OpenHeroesScreens, OpenLevelsScreens, OpenMallScreens, OpenPlayersScreens,
    OpenStoryScreens;
