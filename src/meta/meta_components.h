#pragma once

#include "view/view_components.h"

class Scope;

// Lets templates name the components of the menu's screens. Each folder registers its own, as in view.
ComponentList RegisterAccountWindows, RegisterCardsScreens, RegisterEndlessScreens, RegisterHeroesScreens,
    RegisterLettersScreens, RegisterLevelsScreens, RegisterMallScreens, RegisterMenu, RegisterPageWindows,
    RegisterPaymentWindows, RegisterPlayersScreens, RegisterPrivacyWindows, RegisterProgressScreens,
    RegisterRealNameWindows, RegisterRewardScreens, RegisterRoomsScreens, RegisterStartScreens, RegisterStoryScreens,
    RegisterWindows;

// Opens a folder's screens when others ask for them by the events of menu_events.h and menu_news.h.
using ScreenOpener = void(Scope& app);
ScreenOpener OpenCardsScreens, OpenHeroesScreens, OpenLevelsScreens, OpenMallScreens, OpenPlayersScreens,
    OpenStoryScreens;
