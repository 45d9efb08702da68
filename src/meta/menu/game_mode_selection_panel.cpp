/*
 * Lets the player continue a kept run or start a new one at a chosen difficulty. OnAwake lists the
 * difficulties and starts FindRun, whose result in `_run` decides what the continue button does
 * and whether a new run needs a confirmation. A difficulty button leads to AskForNewRun, which
 * waits for that search, and then to StartNewRun, which deletes the save before loading the level.
 * `_search` and `_newRun` hold the running tasks.
 */
#include "meta/menu/game_mode_selection_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "online/loading/loading_manager.h"
#include "online/loading/match_transit.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/match_player.h"
#include "online/player/story/normal_map_level.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/data_center.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Of all levels that the difficulty lists.
std::string StarsWonIn(const DifficultyManager& progress, const DifficultyConfig& difficulty) {
    int won = 0, all = 0;
    for (int level = 0; level < int(difficulty.need_stars.size()); ++level) {
        const auto [stars, needed] = progress.GetStarCount(difficulty.level, level);
        // Surplus stars do not count: 5 stars where 3 are needed add 3, so the sum won cannot
        // exceed the sum needed.
        won += std::min(stars, needed);
        all += needed;
    }
    return Descriptions::GetLevelStarsByLevel(won, all);
}

}  // namespace

void GameModeSelectionPanel::OnAwake() {
    ShowDifficulties();
    _search = FindRun();
}

Task<> GameModeSelectionPanel::FindRun() {
    // Hidden while the search runs, also when it is repeated, so a stale result cannot be tapped.
    continueButton->SetActive(false);
    runText->GetObject().SetActive(false);
    _run = co_await FindKeptRun(GetScope(), GameSavePathType::Normal);
    // Without a save the button and text stay hidden. A save that could not be opened is shown
    // too, with a retry button.
    if (_run.state != KeptRun::State::Absent) ShowRun();
}

void GameModeSelectionPanel::ShowRun() {
    const bool isFound = _run.state == KeptRun::State::Found;
    // Days count from 1 and the fraction is cut off: 2.5 day lengths of ticks give day 3. The
    // value is used only if the run was found.
    const int day = int(_run.summary.time_ticks / Consts::GameUpdateDuration) + 1;
    const auto& texts = GetScope().Need<Localization>();
    runText->SetText(isFound ? texts.GetLocalizedStr(fmt::format("game_difficulty_title_{}", _run.summary.difficulty)) +
                                   " · " + texts.Translate("第{0}天", {fmt::format("{}", day)})
                             : texts.Translate("您的城镇暂时无法打开"));
    continueButton->Child("label")->Get<Label>()->SetKey(isFound ? "menu_continue" : "menu_retry");
    continueButton->SetActive(true);
    runText->GetObject().SetActive(true);
}

void GameModeSelectionPanel::ShowDifficulties() {
    // Null if the player has no progress at hand. The buttons then keep the state their template
    // gives them.
    const auto* progress = PlayerScope(GetScope()).Find<DifficultyManager>();
    for (const DifficultyConfig& difficulty : GetScope().Need<Configurator>().Get<DifficultyConfig>()) {
        Object& button = *GetScope().Need<Templates>().Instantiate("menu_difficulty_button", *difficulties);
        const std::string key = fmt::format("{}", difficulty.level);
        button.Child("title")->Get<Label>()->SetKey("game_difficulty_title_" + key);
        button.Child("text")->Get<Label>()->SetKey("game_difficulty_description_" + key);
        // `level` is copied because the loop variable is gone when the button is clicked. A click
        // is ignored while an earlier request is still running.
        button.Get<Button>()->onClick.Listen(*this, [this, level = difficulty.level] {
            if (!_newRun || _newRun->Done()) _newRun = AskForNewRun(level);
        });
        if (progress) ShowProgress(button, difficulty, *progress);
    }
}

// The stars of the difficulty, or what opens it.
void GameModeSelectionPanel::ShowProgress(Object& row, const DifficultyConfig& difficulty,
                                          const DifficultyManager& progress) const {
    const bool isOpen = difficulty.level <= progress.GetCurrentMaxDifficulty();
    const std::string opening = isOpen ? "" : WhatOpens(difficulty.level);
    // An open difficulty passes an empty reason. A locked one gives the same text to the button
    // and to the label below.
    row.Get<Button>()->SetInteractable(isOpen, opening);
    row.Child("state")->Get<Label>()->SetText(isOpen ? StarsWonIn(progress, difficulty)
                                                     : Miscs::ToSpriteName("lock") + ' ' + opening);
}

std::string GameModeSelectionPanel::WhatOpens(int difficulty) const {
    const auto& texts = GetScope().Need<Localization>();
    const auto& levels = GetScope().Need<Configurator>().Get<UserLevelConfig>();
    // Finds the first user level whose row unlocks this difficulty. If no row does, the text only
    // says that it is locked.
    const auto level = std::ranges::find(levels, difficulty, &UserLevelConfig::unlock_difficulty);
    if (level == levels.end()) return texts.Translate("该难度尚未解锁");
    // The shown level is one higher than in the table: a row with level 4 is shown as 5.
    return texts.GetLocalizedStr("menu_opens_at_level", {fmt::format("{}", level->level + 1)});
}

void GameModeSelectionPanel::OnClickContinue() {
    if (_run.state == KeptRun::State::Found)
        ContinueKeptRun(GetScope().Need<LoadingManager>(), _run.summary);
    else
        _search = FindRun();
}

Task<> GameModeSelectionPanel::AskForNewRun(int difficulty) {
    // Until the search ends, `_run` does not hold its result, and a save could be deleted without
    // asking.
    co_await AnyOf(*_search);  // The player may have a town to give up.
    // Only a certain absence skips the question. A save that cannot be opened may still exist, so
    // it needs the player's consent too.
    if (_run.state == KeptRun::State::Absent) co_return co_await StartNewRun(difficulty);
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("开始新的一局会放弃已保存的进度，是否继续？"),
         .confirmCall = [this, self = Ref(*this), difficulty] {
             // The panel may be gone when the player confirms, so `self` is tested before `this`
             // is used.
             if (self) _newRun = StartNewRun(difficulty);
         }});
}

Task<> GameModeSelectionPanel::StartNewRun(int difficulty) {
    Scope& scene = GetScope();
    if (scene.Need<MatchTransit>().isUnderWay) co_return;  // It would not begin, and the kept town would be lost.
    try {
        // The old save must be gone before the new run loads. If deleting throws, the player sees
        // a hint and no new run starts.
        if (auto* runs = scene.Find<DataCenter>()) co_await runs->DeleteGameSaveDocument(GameSavePathType::Normal);
    } catch (const std::exception& error) {
        LogWarning("The kept town cannot make room: {}", error.what());
        co_return HintView::ShowHint(scene, "无法读写游戏文件夹，请检查权限后重试。");
    }
    Scope& player = PlayerScope(scene);
    const auto* unlocked = player.Find<DifficultyManager>();
    // Without progress data the level is 0, and a negative level is raised to 0: -1 gives 0, while
    // 3 stays 3.
    LoadNormalMapLevel(player, difficulty, unlocked ? std::max(unlocked->GetDifficultyLevel(difficulty), 0) : 0);
}
