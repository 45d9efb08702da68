#include "meta/screens/levels/level_selection_panel.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/loading/loading_manager.h"
#include "online/loading/match_transit.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/story/normal_map_level.h"
#include "sim/data/localization.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/data_center.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

static constexpr const char* TownCannotOpen = "你的城镇暂时无法打开";

void LevelSelectionPanel::Created() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
    difficultySelection->RegisterCallBack(
        [this](int difficulty, int level) { OnDifficultyChanged(difficulty, level); });
    ShowNotice("list_waiting");
}

Task<> LevelSelectionPanel::OnRefreshPanel() {
    StartGameBtn->SetInteractable(false, "list_waiting");
    ShowRun(co_await FindKeptRun(GetScope(), GameSavePathType::Normal));
}

void LevelSelectionPanel::ShowRun(KeptRun run) {
    _run = std::move(run);
    StartGameBtn->SetInteractable(true);
    if (_run.state == KeptRun::State::Unreadable) {
        ShowNotice(TownCannotOpen);
        return ShowButtons("", "menu_retry", true);
    }
    contents->SetActive(true);
    noticeText->GetObject().SetActive(false);
    _run.state == KeptRun::State::Found ? ShowKeptGame() : ShowNewGame();
    OnDifficultyChanged(difficultySelection->CurrentDifficulty(), difficultySelection->CurrentDifficultyLevel());
}

void LevelSelectionPanel::ShowNewGame() {
    constexpr int WinsToLearn = 2;
    Scope& player = PlayerScope(GetScope());
    const auto* progress = player.Find<DifficultyManager>();
    const auto& remote = player.Need<UserRemoteDataUtils>();
    const int wins = remote.GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT);
    const bool isLearning = wins < WinsToLearn;
    const bool hasLost = remote.GetInt(UserRemoteDataUtils::Key::GAME_FINISH_COUNT) > wins;
    // With fewer than two wins, the first difficulty is preselected.
    const int difficulty = progress && !isLearning ? progress->GetSelectedDifficulty() : 0;
    difficultySelection->SetIsNewGame(true);
    // With one win, the player may change the selection if he has also lost a match.
    const bool isLed = isLearning && (wins == 0 || !hasLost);
    if (isLed) difficultySelection->EnableOutsideControl();
    difficultySelection->SetDifficulty(difficulty, progress ? progress->GetSelectedLevel(difficulty) : 0);
    ShowButtons(isLed ? "胜利两次后即可选择难度" : "请选择将要进行的游戏难度", "btn_start_game", false);
}

void LevelSelectionPanel::ShowKeptGame() {
    difficultySelection->SetIsNewGame(false);
    difficultySelection->SetDifficulty(_run.summary.difficulty, _run.summary.difficulty_level);
    ShowButtons("继续未完成的游戏", "menu_continue", true);
}

void LevelSelectionPanel::ShowNotice(std::string_view key) {
    contents->SetActive(false);
    noticeText->GetObject().SetActive(true);
    noticeText->SetKey(key);
}

void LevelSelectionPanel::ShowButtons(std::string_view title, std::string_view start, bool canAbandon) {
    TitleText->SetKey(title);
    StartGameText->SetKey(start);
    AbandonGameBtn->GetObject().SetActive(canAbandon);
    tickets->SetActive(!canAbandon);
}

void LevelSelectionPanel::OnDifficultyChanged(int difficulty, int level) {
    constexpr float SecondsToRise = 0.6f;
    const auto& rows = GetScope().Need<Configurator>().Get<DifficultyConfig>();
    const DifficultyConfig* row = rows.At(difficulty);
    if (!row) return;  // The saved town is from a newer version of the game, which has more difficulties.
    difficultyInfo->Init(difficulty);
    const float height = float(difficulty) + std::min(float(level + 1) / float(row->enemy_hp.size()), 1.0f);
    GetScope().Need<Tweens>().Kill(*tide);
    UiTweens::Fill(*tide, height / float(rows.Rows().size()), SecondsToRise);
}

// Called by the start button, which begins a new town or continues the saved one.
void LevelSelectionPanel::OnClickContinueGame() {
    if (_run.state == KeptRun::State::Unreadable) {
        _search = TryToOpen();
        return;
    }
    const auto* boxes = PlayerScope(GetScope()).Find<TreasureBoxes>();
    if (boxes && boxes->IsTreasureBoxSlotFull())
        Confirm("宝箱位没有足够的空间，本局游戏结束时获得的宝箱奖励将会因此减少。\n是否仍要继续？",
                &LevelSelectionPanel::StartOrContinue);
    else
        StartOrContinue();
}

// Looks for the saved town again. Shows a hint if it is still unreadable.
Task<> LevelSelectionPanel::TryToOpen() {
    co_await OnRefreshPanel();
    if (_run.state == KeptRun::State::Unreadable) HintView::ShowHint(GetScope(), TownCannotOpen);
}

// Does nothing while another question is open.
void LevelSelectionPanel::Confirm(std::string_view question, void (LevelSelectionPanel::*then)()) {
    if (_question && !_question->IsClosed()) return;
    _question = GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate(question), .confirmCall = [self = Ref(*this), then] {
             if (self) ((*self).*then)();
         }});
}

void LevelSelectionPanel::StartOrContinue() {
    if (_run.state == KeptRun::State::Found)
        ContinueKeptRun(GetScope().Need<LoadingManager>(), _run.summary);
    else
        StartNewGame();
}

void LevelSelectionPanel::StartNewGame() {
    const auto start = [self = Ref(*this)] {
        if (self && (!self->_newGame || self->_newGame->Done())) self->_newGame = self->RealStartNewGame();
    };
    if (!MenuBus(GetScope()).Ask<CHOOSE_HERO>({start}).isShown) start();
}

Task<> LevelSelectionPanel::RealStartNewGame() {
    if (GetScope().Need<MatchTransit>().isUnderWay || _run.state != KeptRun::State::Absent) co_return;
    const bool isClear = co_await ClearKeptGame();
    if (isClear)
        LoadNormalMapLevel(PlayerScope(GetScope()), difficultySelection->CurrentDifficulty(),
                           difficultySelection->CurrentDifficultyLevel());
}

void LevelSelectionPanel::OnClickAbandonGame() {
    Confirm("将完全清空本局游戏的进度，并且失去游戏内积攒的奖励。\n是否仍要继续？", &LevelSelectionPanel::Abandon);
}

Task<> LevelSelectionPanel::DeleteSave() {
    if (GetScope().Need<MatchTransit>().isUnderWay) co_return;  // A match is loading already.
    StartGameBtn->SetInteractable(false, "list_waiting");
    co_await ClearKeptGame();
    co_await OnRefreshPanel();
}

Task<bool> LevelSelectionPanel::ClearKeptGame() {
    auto* runs = GetScope().Find<DataCenter>();
    if (!runs) co_return true;
    try {
        co_await runs->DeleteGameSaveDocument(GameSavePathType::Normal);
        co_return true;
    } catch (const std::exception& error) {
        LogWarning("The kept town cannot make room: {}", error.what());
    }
    HintView::ShowHint(GetScope(), "无法读写游戏文件夹，请检查权限后重试。");
    co_return false;
}
