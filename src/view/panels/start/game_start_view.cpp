#include "view/panels/start/game_start_view.h"

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "online/loading/loading_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/story/free_map_reroll.h"
#include "online/player/story/normal_map_level.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/panels/start/game_start_tip.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/framework/transitions/scene_transition_animation.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

void LeaveForAnotherMap(Scope& scene, int difficulty, int level) {
    scene.Need<EventBus>().Dispatch<ON_EXIT_GAME>();
    LoadNormalMapLevel(PlayerScope(scene), difficulty, level);
}

// What was paid for comes behind clouds.
Task<> StartAnew(Scope& scene, bool withClouds) {
    constexpr float LongestWait = 10, CoverSeconds = 0.3f, UncoverSeconds = 0.2f;
    const auto& setup = scene.Need<MatchView>().Read<MatchSetup>();
    const int difficulty = setup.difficulty, level = setup.difficultyLevel;
    UILoadingScope wait(scene, LongestWait);
    if (!co_await PlayerScope(scene).Need<FreeMapReroll>().Pay(difficulty, level)) co_return;

    auto& loading = scene.Need<LoadingManager>();
    loading.SetFreeMapRerollTimes(difficulty, level, loading.GetFreeMapRerollTimes(difficulty, level) + 1);
    loading.SetFreeMapSeed(difficulty, level, 0);
    if (!withClouds) co_return LeaveForAnotherMap(scene, difficulty, level);
    SceneTransitionAnimation::Create(scene).Init(
        CoverSeconds, UncoverSeconds, [&scene, difficulty, level] { LeaveForAnotherMap(scene, difficulty, level); });
}

}  // namespace

void GameStartView::OnAwake() {
    ReRollButton->onClick.Listen(*this, [this] { ReRoll(); });
    StartGameButton->onClick.Listen(*this, [this] { StartGame(); });
}

void GameStartView::OnStart() {
    auto& match = GetScope().Need<MatchView>();
    match.Notes().SetFloatByKey("GAME_START_VIEW_SHOW_TIME", float(GetScope().Need<FrameClock>().FixedUnscaledTime()));
    for (const int buff : match.Read<MatchSetup>().randomBuffs) {
        GetScope()
            .Need<Templates>()
            .Instantiate("game_info_leader_buff", *RandomBuffHolder)
            ->Get<GameInfoLeaderBuffNode>()
            ->Init(buff);
    }
    ShowReRoll();
}

// He may also have the hall repaired himself.
void GameStartView::Updated() {
    if (!GetScope().Need<MatchView>().Read<GameTimer>().TimeFreeze()) Close();
}

bool GameStartView::CanReRoll() const {
    constexpr int FewestWins = 2;
    Scope& player = PlayerScope(GetScope());
    const auto* remote = player.Find<UserRemoteDataUtils>();
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    return setup.mapType == GameMapType::FreeMap && !setup.isPlayBack && remote && player.Find<FreeMapReroll>() &&
           remote->GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT) >= FewestWins;
}

int GameStartView::ReRollCost() const {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    return PlayerScope(GetScope()).Need<FreeMapReroll>().NextCost(setup.difficulty, setup.difficultyLevel);
}

void GameStartView::ShowReRoll() const {
    ReRollButton->GetObject().SetActive(CanReRoll());
    if (!CanReRoll()) return;
    const int cost = ReRollCost();
    if (cost < 1) return ReRollText->SetKey("更换地图");
    ReRollText->SetKey("更换地图（{0}{1}）", {Miscs::ToSpriteName("coin"), std::to_string(cost)});
}

void GameStartView::ReRoll() {
    if (IsClosed()) return;
    Scope& scene = GetScope();
    const int cost = ReRollCost();
    if (cost < 1) {
        Close();
        StartAnew(scene, false);
        return;
    }
    const auto& texts = scene.Need<Localization>();
    const int coins = PlayerScope(scene).Need<GamePaymentManager>().Coin();
    if (coins < cost) return HintView::ShowHint(scene, "所需钱币不足");
    scene.Need<EUIViewManager>().ShowConfirmView(
        {.content = texts.Translate(
             "当前拥有{0}{1}，是否花费{0}{2}更换地图？",
             {Miscs::ToSpriteName("coin"), Miscs::SetEmphasizeColor(coins), Miscs::SetEmphasizeColor(cost)}),
         .confirmCall = [&scene] { StartAnew(scene, true); }});
}

void GameStartView::StartGame() {
    if (IsClosed()) return;
    Close();
    GameStartTip::Show(GetScope());
}
