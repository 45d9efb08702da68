#include "meta/screens/rewards/menu_scene_icon_fly_control.h"

#include <algorithm>

#include "engine/motion/tweens.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/account_level.h"
#include "online/player/match_player.h"
#include "view/ui/widgets/flying/flying_icon_stream.h"

void MenuSceneIconFlyControl::Created() {
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>())
        events->OnUserLevelInfoChanged.Listen(*this, [this] { OnUserLevelInfoChanged(); });
}

void MenuSceneIconFlyControl::OnUserLevelInfoChanged() {
    constexpr int MostIcons = 20;
    constexpr float SecondsBetween = 0.1f, SecondsToArrive = 3;
    const int gained = PlayerScope(GetScope()).Need<AccountLevel>().TakeGainedScore();
    if (gained < 1) return;

    const bool isCovered = FlyingTargetCopy::IsUIElementCovered(*PlayerCard);
    const Ref<RectTransform> target = isCovered ? RectTransform::Of(PlayerCardCopy->GetObject()) : PlayerCard;
    _hiding.Kill();
    if (isCovered) PlayerCardCopy->ShowSelf();
    ShowFlyingIconScreenPosOnly(GetScope(), std::min((gained + 1) / 2, MostIcons), target, {}, SecondsBetween);
    _hiding =
        GetScope().Need<Tweens>().After(*this, SecondsToArrive, [this] { PlayerCardCopy->HideSelf(); }).Unscaled();
}
