#pragma once

#include <cstdint>
#include <functional>

#include "engine/app/app.h"
#include "online/player/assets/item_data.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

// How the menu's screens reach each other, for none includes another's folder. They are raised on the app's bus, so
// that it does not matter in which scene a screen stands. Whoever opens the screen sets `isShown`:
//
//     MenuBus(GetScope()).Ask<SHOW_HERO>({hero.id});
inline EventBus& MenuBus(Scope& scope) { return scope.Need<App>().Need<EventBus>(); }

struct MenuPageArg {
    DockerBtnActionType page = DockerBtnActionType::Main;
    int tab = 0;
    bool isShown = false;
};
struct OPEN_MENU_PAGE : EventWith<MenuPageArg> {};

struct PlayerIdArg {
    int64_t playerId = 0;
    bool isShown = false;
};
struct SHOW_PLAYER : EventWith<PlayerIdArg> {};

// Asks for a card. With the cell that was tapped, only what can be done with the card is shown, and beside the cell.
struct ShowCardArg {
    UserCardItemData card;
    Ref<Object> cell;
    bool isShown = false;
};
struct SHOW_CARD : EventWith<ShowCardArg> {};

struct HeroIdArg {
    int heroId = 0;
    bool isShown = false;
};
struct SHOW_HERO : EventWith<HeroIdArg> {};

// Which of the player's heroes leads the next run. `onConfirm` runs once the player has confirmed, not when the view is
// closed in another way.
struct ChooseHeroArg {
    std::function<void()> onConfirm;
    bool isShown = false;
};
struct CHOOSE_HERO : EventWith<ChooseHeroArg> {};

struct DifficultyArg {
    int difficulty = 0;
    bool isShown = false;
};
struct SHOW_DIFFICULTY : EventWith<DifficultyArg> {};
