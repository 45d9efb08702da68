#include "view/panels/start/game_start_view.h"

#include "engine/task/waiting.h"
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
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/framework/transitions/scene_transition_animation.h"
#include "view/ui/widgets/hints/hint_view.h"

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

// Closes the view once the match clock runs, even if the player has pressed no button here.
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
    constexpr int SmallerPercent = 60;
    const auto& texts = GetScope().Need<Localization>();
    const std::string coin = Miscs::ToSpriteName("coin");
    const int cost = ReRollCost(), coins = PlayerScope(GetScope()).Need<GamePaymentManager>().Coin();
    ReRollText->SetText(
        Miscs::SetSizePercent(texts.Translate("当前拥有{0}{1}", {coin, std::to_string(coins)}), SmallerPercent) + "\n" +
        (cost < 1 ? texts.Translate("免费更换地图")
                  : texts.Translate("更换地图（{0}{1}）", {coin, std::to_string(cost)})));
}

void GameStartView::ReRoll() {
    if (IsClosed()) return;
    Scope& scene = GetScope();
    const int cost = ReRollCost();
    if (cost < 1) return StartAnew(false);
    const auto& texts = scene.Need<Localization>();
    const int coins = PlayerScope(scene).Need<GamePaymentManager>().Coin();
    if (coins < cost) return HintView::ShowHint(scene, "所需钱币不足");
    scene.Need<EUIViewManager>().ShowConfirmView(
        {.content = texts.Translate(
             "当前拥有{0}{1}，是否花费{0}{2}更换地图？",
             {Miscs::ToSpriteName("coin"), Miscs::SetEmphasizeColor(coins), Miscs::SetEmphasizeColor(cost)}),
         .confirmCall = [self = Ref(*this)] {
             if (self) self->PayForReRoll();
         }});
    DoubleTapShield::Raise(scene, DoubleTapShield::Reading);
}

// Pays for another map, and changes to it. A late payment is kept for the next map change.
Task<> GameStartView::PayForReRoll() {
    constexpr float LongestWait = 10;
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    const Task<bool> paid = PlayerScope(GetScope()).Need<FreeMapReroll>().Pay(setup.difficulty, setup.difficultyLevel);
    {
        const UILoadingScope wait(GetScope(), LongestWait);
        co_await AnyOf(paid, GetScope().Need<MainThread>().Delay(LongestWait));
    }
    if (paid.Done() && paid.Answer()) co_return StartAnew(true);
    co_await paid;
    ShowReRoll();
}

// Leaves for another map if the change is free or paid for.
void GameStartView::StartAnew(bool withClouds) {
    constexpr float CoverSeconds = 0.3f, UncoverSeconds = 0.2f;
    Scope& scene = GetScope();
    const auto& setup = scene.Need<MatchView>().Read<MatchSetup>();
    const int difficulty = setup.difficulty, level = setup.difficultyLevel;
    if (IsClosed() || !PlayerScope(scene).Need<FreeMapReroll>().Use(difficulty, level)) return;
    Close();
    const auto leave = [&scene, difficulty, level] {
        scene.Need<EventBus>().Dispatch<ON_EXIT_GAME>();
        LoadNormalMapLevel(PlayerScope(scene), difficulty, level);
    };
    withClouds ? SceneTransitionAnimation::Create(scene).Init(CoverSeconds, UncoverSeconds, leave) : leave();
}

void GameStartView::StartGame() {
    if (IsClosed()) return;
    Close();
    GameStartTip::Show(GetScope());
}
