#include "view/hud/room/online_users_panel.h"

#include <utility>

#include "engine/template/templates.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/online_player_info_manager.h"
#include "view/guide/guide_system.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/hints/message_view.h"

void OnlineUserInfoCard::SetPlayer(int64_t playerId) const {
    const auto& match = GetScope().Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(playerId);
    if (!player || !setup.IsRemoteServer()) return;
    PlayerIcon->SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(player->HeadIconIndex));
    UserNameText->SetText(ColoredNameOfPlayer(setup, playerId));
    PlayerLostIcon->GetObject().SetActive(setup.IsBattleMode() && match.Read<BattleManager>().IsPlayerLost(playerId));

    const auto& infos = match.Read<OnlinePlayerInfoManager>();
    PlayerNetworkStatusIcon->SetThemeColor(infos.IsPlayerTempLostConnection(playerId) ? "danger" : "health");
    const auto info = infos.GetPlayerBasicInfo(playerId);
    if (!info) return UserStatusText->SetText("");
    UserStatusText->SetKey("得分：{0}",
                           {std::to_string(info->ResourceScore + info->BuildingScore + info->BattleScore)});
}

void OnlineUsersPanel::Started() {
    for (const LocalPlayerInfo& player : GetScope().Need<MatchView>().Read<MatchSetup>().players) {
        const auto card =
            GetScope().Need<Templates>().Instantiate("online_user_info_card", *UserHolder)->Get<OnlineUserInfoCard>();
        card->SetPlayer(player.PlayerId);
        _userInfoCards[player.PlayerId] = card;
    }
}

void OnlineUsersPanel::Updated() {
    const bool isOpen = GetObject().LocalScale().x > 0;
    if (news && isOpen) news->SetActive(false);
    constexpr int FramesBetweenLooks = 10;
    const int look = GetScope().Need<MatchView>().Read<FrameSyncService>().CurrentFrameIndex() / FramesBetweenLooks;
    if (std::exchange(_lastLook, look) == look) return;
    for (const auto& [playerId, card] : _userInfoCards) card->SetPlayer(playerId);
    if (HasAnyGoneOrCome() && news && !isOpen) news->SetActive(true);
    TellWhoComesAndGoes();
}

// Tells who has gone or come back, but only in a cooperative match.
void OnlineUsersPanel::TellWhoComesAndGoes() {
    constexpr int SilentFramesToTell = 50;  // A short interruption is not worth two messages.
    constexpr const char* Messages[] = {"{0}回来了", "{0}暂时不在", "{0}离开了对局"};  // In the order of Presence.
    const auto& match = GetScope().Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    if (setup.mode != GameMode::Cooperation || match.Read<MatchEnd>().IsGameOver() ||
        match.Read<FrameSyncService>().IsCatchingFrame() || GetScope().Get<GuideSystem>().LockGuideStep.Locked())
        return;
    const auto& infos = match.Read<OnlinePlayerInfoManager>();
    for (const auto& [playerId, card] : _userInfoCards) {
        const bool isAway = infos.GetPlayerLostFrames(playerId) > SilentFramesToTell;
        const Presence now = infos.HasPlayerLeftForGood(playerId) ? Presence::Left
                             : isAway                             ? Presence::Away
                                                                  : Presence::There;
        if (std::exchange(_presence[playerId], now) == now || setup.IsSelf(playerId)) continue;
        const std::string name = ColoredNameOfPlayer(setup, playerId);
        MessageView::ShowMessage(GetScope(), GetScope().Need<Localization>().Translate(Messages[int(now)], {name}));
    }
}

bool OnlineUsersPanel::HasAnyGoneOrCome() {
    const auto& match = GetScope().Need<MatchView>();
    if (!match.Read<MatchSetup>().IsRemoteServer()) return false;
    const auto& infos = match.Read<OnlinePlayerInfoManager>();
    bool hasChanged = false;
    for (const auto& [playerId, card] : _userInfoCards) {
        const bool isThere = !infos.IsPlayerTempLostConnection(playerId);
        if (isThere) _isThere.try_emplace(playerId, true);
        const auto known = _isThere.find(playerId);
        if (known != _isThere.end()) hasChanged |= std::exchange(known->second, isThere) != isThere;
    }
    return hasChanged;
}
