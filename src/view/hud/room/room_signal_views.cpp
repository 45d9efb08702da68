/*
 * Fills the two views of a room signal, the icon at its place and the hint with the sender's name.
 * Both choose the sprite by the signal's id and tint it with the color of the sender's team, which
 * comes from the match setup. The hint also starts a timer that closes it.
 */
#include "view/hud/room/room_signal_views.h"

#include "sim/core/consts.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/resources/prefab_manager.h"

namespace {

Color TeamColorOf(Scope& scene, int64_t playerId) {
    const auto& setup = scene.Need<MatchView>().Read<MatchSetup>();
    return Consts::GetTeamSpriteColorByTeamId(setup.GetPlayerTeamId(playerId));
}

}  // namespace

void SignalIcon::Init(int signalId, int64_t playerId) const {
    const Color color = TeamColorOf(GetScope(), playerId);
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetRoomSignalIcon(signalId));
    Icon->SetColor(color);
    for (const Ref<Image>& image : ColoredImages) image->SetColor(color);
    // The animation is optional, so an icon without one simply appears.
    if (const auto animation = GetObject().Get<UIAnimation>()) animation->DoBornAnimation();
}

void SignalHint::Init(int signalId, int64_t playerId) {
    constexpr float ShownSeconds = 3;
    auto& icons = GetScope().Need<PrefabManager>();
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(playerId);
    // A sender who is not in the setup leaves the head icon unchanged and gets an empty name.
    if (player) PlayerHeadIcon->SetSprite(icons.GetPlayerHeadIconSprite(player->HeadIconIndex));
    NameText->SetText(player ? ColoredNameOfPlayer(setup, playerId) : "");
    SignalIcon->SetSprite(icons.GetRoomSignalIcon(signalId));
    for (const Ref<Image>& image : {PlayerHeadBg, SignalIcon, SignalIconBg})
        image->SetColor(TeamColorOf(GetScope(), playerId));
    SignalText->SetKey("signal_name_" + std::to_string(signalId));
    GetScope().Need<Tweens>().After(*this, ShownSeconds, [this] { Close(); }).Unscaled();
}
