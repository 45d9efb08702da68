#include "meta/roads/loading_scene_matched.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/files/preferences.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/loading_steps.h"
#include "online/multiplayer/last_match.h"
#include "online/player/match_player.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

constexpr double ReportLoadingInterval = 0.5;
constexpr double UsualLoadingTime = 8;  // Seconds. After that the player may leave.
constexpr int MostAttempts = 3;         // Failures to join the room before the game gives up.

}  // namespace

void LoadingSceneMatched::Started() {
    Scope& app = *GetScope().Parent();
    _match = app.Need<LoadingManager>().TakeMatch();
    _room =
        std::make_shared<RemoteServer>(app, app.Need<LoadingManager>().RoomInfo.value(), _match.setup.localPlayerId);
    _match.room = _room;
    _startLoadingTime = Now();
    GetScope().Need<Preferences>().SetFloat(GameSceneBornAnim::DelayKey, 0);
    GetScope().Need<Scenes>().Prepare(MatchSceneName);
    const auto* last = PlayerScope(GetScope()).Find<LastMatch>();
    _isReturn = last && last->HasRejoined();
    ShowNotice({});
    app.Need<EventBus>().Listen<ON_MATCH_MOVED>(*this, [this] {
        if (!_isLeaving) GiveUp("rooms_plays_elsewhere");
    });
    Load();
}

Task<> LoadingSceneMatched::Load() {
    _loadingContext.emplace(RoomLoadingSteps(*GetScope().Parent(), _match));
    try {
        co_await _loadingContext->Start();
    } catch (const std::exception&) {
        LogFailure("The match cannot begin", std::current_exception());
        GiveUp("这局存档暂时无法打开，已返回主菜单。");
    }
}

void LoadingSceneMatched::Updated() {
    if (_isLeaving) return;
    if (_room->FailedAttempts() >= MostAttempts) return GiveUp("rooms_unreached");
    if (Now() - _startLoadingTime > UsualLoadingTime) leaveBtn->GetObject().SetActive(true);
    const bool isReady =
        _loadingContext && _loadingContext->IsDone() && GetScope().Need<Scenes>().LoadProgress() >= 0.9f;
    if (isReady && Now() - _startLoadingTime > MinLoadingTime) _showLoadingFinished = true;
    if (_reports.IsDue(Now(), ReportLoadingInterval)) ReportLoading();
    if (!_showLoadingFinished || !_room->HasStarted()) return;
    _isLeaving = true;
    GetScope().Need<LoadingManager>().SetPreparedMatch(std::move(_match));
    GetScope().Need<Scenes>().Activate();
}

int LoadingSceneMatched::ProgressToReport(float loadingPercentage, bool isFinished) {
    return std::min(int(std::ceil(std::clamp(loadingPercentage, 0.0f, 1.0f) * 100)), isFinished ? 100 : 99);
}

Task<> LoadingSceneMatched::ReportLoading() {
    const float part = float(Now() - _startLoadingTime) / MinLoadingTime;
    const std::vector<RemoteServer::Progress> members =
        co_await _room->ReportLoading(ProgressToReport(part, _showLoadingFinished));
    for (const auto& [playerId, percent] : members) ShowProgress(playerId, percent);
    if (!_isLeaving) ShowNotice(members);
}

// Tells the player what he is waiting for: his own match, or the members who are still loading.
void LoadingSceneMatched::ShowNotice(const std::vector<RemoteServer::Progress>& members) const {
    if (_room->IsRunning()) return noticeText->SetKey("rooms_entering");
    std::string names;
    for (const auto& [playerId, percent] : members) {
        if ((_showLoadingFinished || _isReturn) && percent < 100 && !_match.setup.IsSelf(playerId))
            names += (names.empty() ? "" : " · ") + NameOfPlayer(_match.setup, playerId);
    }
    if (!names.empty()) return noticeText->SetKey("rooms_awaited", {names});
    _isReturn ? noticeText->SetText("") : noticeText->SetKey("rooms_loading");
}

void LoadingSceneMatched::ShowProgress(int64_t playerId, int percent) {
    Ref<PlayerCard>& card = _playerCardDic[playerId];
    if (!card) {
        const bool isEven = _playerCardDic.size() % 2 == 1;  // The size already counts this card.
        Object& holder = isEven ? *LoadingCardsHolderTop : *LoadingCardsHolderBottom;
        card = GetScope().Need<Templates>().Instantiate("user_info_cell", holder)->Get<PlayerCard>();
        if (const auto* player = GetScope().Need<LoadingManager>().GetRoomPlayerInfo(playerId))
            card->SetPlayerInfo(*player);
    }
    card->SetLoadingProgress(percent);
}

void LoadingSceneMatched::OnLeaveBtnClicked() {
    if (std::exchange(_isLeaving, true)) return;
    GetScope().Need<Scenes>().Load(MenuSceneName);
}

void LoadingSceneMatched::GiveUp(const char* reason) {
    _isLeaving = true;
    auto& scenes = GetScope().Need<Scenes>();
    GetScope().Need<EUIViewManager>().ShowConfirmView({.content = GetScope().Need<Localization>().Translate(reason),
                                                       .hideCancel = true,
                                                       .confirmCall = [&scenes] { scenes.Load(MenuSceneName); }});
}

double LoadingSceneMatched::Now() const { return GetScope().Need<FrameClock>().RealTime(); }

void DescribeLoadingSceneMatched(Scenes& scenes) {
    scenes.Describe(LoadingSceneMatchedName, [](Object& root) {
        root.GetScope().Make<Camera>().background = {0, 0, 0, 1};  // The picture fades in from black.
        root.GetScope().Need<Templates>().Instantiate("LoadingMatchedCanvas", root);
    });
}
