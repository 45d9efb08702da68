#include "view/panels/start/game_start_view.h"

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "online/loading/loading_manager.h"
#include "online/player/free_map_reroll.h"
#include "online/player/match_player.h"
#include "online/player/normal_map_level.h"
#include "online/player/user_remote_data_utils.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/panels/start/game_start_tip.h"
#include "view/ui/framework/screens/screen_events.h"

namespace {

Task<> StartAnew(Scope& scene) {
    const auto& setup = scene.Need<MatchView>().Read<MatchSetup>();
    const int difficulty = setup.difficulty, level = setup.difficultyLevel;
    if (!co_await PlayerScope(scene).Need<FreeMapReroll>().Pay(difficulty, level)) co_return;

    auto& loading = scene.Need<LoadingManager>();
    loading.SetFreeMapRerollTimes(difficulty, level, loading.GetFreeMapRerollTimes(difficulty, level) + 1);
    loading.SetFreeMapSeed(difficulty, level, 0);
    scene.Need<EventBus>().Dispatch<ON_EXIT_GAME>();
    LoadNormalMapLevel(PlayerScope(scene), difficulty, level);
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
    ReRollButton->GetObject().SetActive(CanReRoll());
    ReRollText->SetKey("更换地图");
}

// He may also have the hall repaired himself.
void GameStartView::Updated() {
    if (!GetScope().Need<MatchView>().Read<GameTimer>().TimeFreeze()) Close();
}

// For nothing. One that costs coins is not offered yet.
bool GameStartView::CanReRoll() const {
    constexpr int FewestWins = 2;
    Scope& player = PlayerScope(GetScope());
    const auto* remote = player.Find<UserRemoteDataUtils>();
    const auto* rerolls = player.Find<FreeMapReroll>();
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    return setup.mapType == GameMapType::FreeMap && remote && rerolls &&
           remote->GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT) >= FewestWins &&
           rerolls->NextCost(setup.difficulty, setup.difficultyLevel) < 1;
}

void GameStartView::ReRoll() {
    if (IsClosed()) return;
    Close();
    StartAnew(GetScope());
}

void GameStartView::StartGame() {
    if (IsClosed()) return;
    Close();
    GameStartTip::Show(GetScope());
}
