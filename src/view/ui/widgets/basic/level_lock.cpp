/*
 * Compares the player's account level with the configured unlock level, to show a lock each frame
 * and to refuse a tap with a hint.
 */
#include "view/ui/widgets/basic/level_lock.h"

#include <string>

#include "online/player/assets/account_level.h"
#include "online/player/match_player.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/hints/hint_view.h"

bool LevelLock::IsClosed() const {
    const auto* account = PlayerScope(GetScope()).Find<AccountLevel>();
    const int needed = GetScope().Need<Configurator>().GetParameters().COO_ROOM_UNLOCK_LEVEL;
    // Without an account or its level data the mode counts as open.
    return account && account->LevelInfo() && account->LevelInfo()->Level < needed;
}

bool LevelLock::Refuses() const {
    if (!IsClosed()) return false;
    const int needed = GetScope().Need<Configurator>().GetParameters().COO_ROOM_UNLOCK_LEVEL;
    // With a setting of 4, level 4 opens the mode and the hint says 5.
    HintView::ShowHint(GetScope(), "历练之路等级达到{0}级后即可解锁该玩法", {std::to_string(needed + 1)});
    return true;
}
