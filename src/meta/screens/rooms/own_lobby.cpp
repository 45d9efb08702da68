#include "meta/screens/rooms/own_lobby.h"

#include "meta/screens/rooms/match_wait_view.h"
#include "meta/screens/rooms/room_info_view.h"
#include "online/backend/match_rules.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "online/services/service_settings.h"
#include "sim/data/localization.h"
#include "view/panels/end/score_texts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Takes the player back into his match. After a failure, offers another try if that can help.
Task<> RejoinMatch(Scope& scene, RoomInfo match) {
    constexpr float LongestWait = 10;
    RoomLobby* lobby = AskLobby(scene);
    if (!lobby) co_return;
    std::optional<RoomInfo> running;
    auto outcome = ErrorKind::SUCCESS;
    {
        const UILoadingScope loading(scene, LongestWait);
        outcome = co_await lobby->Rejoin(match);
        if (outcome != ErrorKind::SUCCESS && outcome != OtherMatchRules)
            running = co_await lobby->CheckMatchingGaming();
    }
    if (running) AskToGoBack(scene, *running);
    if (outcome != OtherMatchRules) co_return;
    const std::string reason = scene.Need<Localization>().GetLocalizedStr("rooms_match_other_version");
    scene.Need<EUIViewManager>().ShowConfirmView({.content = reason, .hideCancel = true});
}

bool FindsTownAgain(Scope& scene, const RoomInfo& match) {
    const auto* last = PlayerScope(scene).Find<LastMatch>();
    return !last || last->KeepsTownOf(match);
}

}  // namespace

RoomLobby* FindLobby(Scope& scene) {
    Scope& player = PlayerScope(scene);
    return player.Find<PlayerAccount>() ? player.Find<RoomLobby>() : nullptr;
}

bool CanOthersCome(const Scope& scene) {
    const auto* server = scene.Find<ServiceSettings>();
    return !server || !server->IsEmbedded();
}

const char* AdviceAlone(const Scope& scene, const char* usual) {
    return CanOthersCome(scene) ? usual : "rooms_advice_own_server";
}

RoomLobby* AskLobby(Scope& scene) {
    RoomLobby* lobby = FindLobby(scene);
    if (!lobby) HintView::ShowHint(scene, "rooms_no_account");
    return lobby;
}

bool MustWaitFor(Scope& scene, const std::optional<Task<>>& request) {
    const bool isUnderWay = request && !request->Done();
    if (isUnderWay) HintView::ShowHint(scene, "list_waiting");
    return isUnderWay;
}

const RoomInfo* FindRoom(Scope& scene) {
    const RoomLobby* lobby = FindLobby(scene);
    return lobby && lobby->Room() && !lobby->IsCancelling() ? &*lobby->Room() : nullptr;
}

const RoomInfo* FindRunningMatch(Scope& scene) {
    const auto* last = PlayerScope(scene).Find<LastMatch>();
    return last && last->Running() ? &*last->Running() : nullptr;
}

bool IsOwnRoom(Scope& scene, const RoomInfo& room) {
    const auto* profile = PlayerScope(scene).Find<PlayerProfile>();
    return profile && profile->User() && profile->User()->PlayerId == room.RoomId;
}

void ShowPlace(Scope& scene) {
    const RoomLobby* lobby = FindLobby(scene);
    if (!lobby || lobby->IsCancelling()) return;
    auto& views = scene.Need<EUIViewManager>();
    if (lobby->Room()) views.ShowUIView<RoomInfoView>("room_info_view");
    if (lobby->IsMatching()) views.ShowUIView<MatchWaitView>("match_view");
}

void ShowPlaceAfter(Scope& scene, ErrorKind outcome) {
    const RoomInfo* running = FindRunningMatch(scene);
    if (outcome == ErrorKind::SUCCESS) ShowPlace(scene);
    if (outcome == ErrorKind::ROOM_IN_GAMING && running) AskToGoBack(scene, *running);
}

Task<> GoBackToMatch(Scope& scene, RoomInfo match) {
    if (FindsTownAgain(scene, match))
        co_await RejoinMatch(scene, match);
    else
        AskToGoBack(scene, match);
}

Ref<NewConfirmView> AskToGoBack(Scope& scene, const RoomInfo& match) {
    const auto& texts = scene.Need<Localization>();
    std::string question = texts.Translate("监测到未完成的在线战局，是否进入在线战斗？");
    if (!FindsTownAgain(scene, match)) question += "\n" + texts.GetLocalizedStr("rooms_town_elsewhere");
    return scene.Need<EUIViewManager>().ShowConfirmView({.content = std::move(question),
                                                         .confirmCall = [&scene, match] { RejoinMatch(scene, match); },
                                                         .confirmText = texts.GetLocalizedStr("rooms_go_back"),
                                                         .cancelText = texts.GetLocalizedStr("rooms_later")});
}

void LeaveRunningMatchFor(Scope& scene, std::function<void()> next) {
    const RoomInfo* running = FindRunningMatch(scene);
    if (!running) return next();
    const auto& texts = scene.Need<Localization>();
    const bool isBattle = running->GamingMode == GameMode::Battle;
    auto giveUp = [&scene, seed = running->RandomSeed, next = std::move(next)] {
        if (auto* last = PlayerScope(scene).Find<LastMatch>()) last->AgreeToLeave(seed);
        next();
    };
    scene.Need<EUIViewManager>().ShowConfirmView(
        {.content = texts.GetLocalizedStr(isBattle ? "rooms_give_up_battle" : "rooms_give_up_match"),
         .confirmCall = [&scene, match = *running] { GoBackToMatch(scene, match); },
         .cancelCall = std::move(giveUp),
         .confirmText = texts.GetLocalizedStr("rooms_go_back"),
         .cancelText = texts.GetLocalizedStr("rooms_give_up"),
         .canClose = true});
}

Ref<NewConfirmView> TellOfMissedMatch(Scope& scene, const std::optional<UserBattleInfo>& battle) {
    const auto& texts = scene.Need<Localization>();
    std::string news = texts.GetLocalizedStr("rooms_missed_match");
    if (battle) news += "\n" + DescribeBattleResult(texts, *battle);
    return scene.Need<EUIViewManager>().ShowConfirmView({.content = news, .hideCancel = true});
}
