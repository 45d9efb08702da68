#pragma once

#include <cstdint>
#include <functional>

#include "engine/app/app.h"
#include "online/player/assets/item_data.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

// Events by which the menu's screens open each other. The listener that opens the screen sets `isShown` in the
// argument.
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

// Shows a card's details. If a `cell` is given, shows buttons beside that cell instead.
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

// Lets the player choose the hero who leads his next run. `onConfirm` runs only if he confirms.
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
