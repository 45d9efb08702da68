#include "meta/menu/menu_page.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/object/scenes.h"
#include "engine/task/waiting.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "meta/screens/story/endless_page.h"
#include "meta/screens/story/lessons_page.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/story/endless_data_manager.h"
#include "online/player/story/normal_map_level.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/data_center.h"
#include "view/sound/audio_manager.h"
#include "view/texts/descriptions.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

namespace {

// Of all levels that the difficulty lists.
std::string StarsWonIn(const DifficultyManager& progress, const DifficultyConfig& difficulty) {
    int won = 0, all = 0;
    for (int level = 0; level < int(difficulty.need_stars.size()); ++level) {
        const auto [stars, needed] = progress.GetStarCount(difficulty.level, level);
        won += std::min(stars, needed);
        all += needed;
    }
    return Descriptions::GetLevelStarsByLevel(won, all);
}

}  // namespace

void MenuPage::Started() {
    ShowDifficulties();
    _search = FindRun();
    ownedText->SetText("");
    if (auto* player = PlayerScope(GetScope()).Find<PlayerAccount>()) player->Refresh();  // Matches bring rewards.
}

// The account may be fetched only later, and again.
void MenuPage::Updated() {
    Scope& player = PlayerScope(GetScope());
    const auto* assets = player.Find<GamePaymentManager>();
    if (!assets) return;
    const auto& progress = player.Need<DifficultyManager>();
    const std::array owned = {player.Need<AccountLevel>().LevelInfo()->Level, assets->Coin(), assets->Diamond(),
                              progress.GetCurrentMaxDifficulty()};
    if (owned == _owned) return;
    _owned = owned;
    ShowProgress(progress);
    const auto& texts = GetScope().Need<Localization>();
    ownedText->SetText(fmt::format("{} · {} {} · {} {}", texts.Translate("等级{0}", {fmt::format("{}", owned[0] + 1)}),
                                   owned[1], texts.GetLocalizedStr("item_name_1"), owned[2],
                                   texts.GetLocalizedStr("item_name_0")));
}

Task<> MenuPage::FindRun() {
    continueButton->SetActive(false);
    runText->GetObject().SetActive(false);
    _run = co_await FindKeptRun(GetScope(), GameSavePathType::Normal);
    if (_run.state != KeptRun::State::Absent) ShowRun();
}

void MenuPage::ShowRun() {
    const bool isFound = _run.state == KeptRun::State::Found;
    const int day = int(_run.summary.time_ticks / Consts::GameUpdateDuration) + 1;
    const auto& texts = GetScope().Need<Localization>();
    runText->SetText(isFound ? texts.GetLocalizedStr(fmt::format("game_difficulty_title_{}", _run.summary.difficulty)) +
                                   " · " + texts.Translate("第{0}天", {fmt::format("{}", day)})
                             : texts.Translate("您的城镇暂时无法打开"));
    continueButton->Child("label")->Get<Label>()->SetKey(isFound ? "menu_continue" : "menu_retry");
    continueButton->SetActive(true);
    runText->GetObject().SetActive(true);
}

void MenuPage::ShowDifficulties() {
    for (const DifficultyConfig& difficulty : GetScope().Need<Configurator>().Get<DifficultyConfig>()) {
        Object& button = *GetScope().Need<Templates>().Instantiate("menu_difficulty_button", *difficulties);
        const std::string key = fmt::format("{}", difficulty.level);
        button.Child("title")->Get<Label>()->SetKey("game_difficulty_title_" + key);
        button.Child("text")->Get<Label>()->SetKey("game_difficulty_description_" + key);
        button.Get<Button>()->onClick.Listen(*this, [this, level = difficulty.level] {
            if (!_newRun || _newRun->Done()) _newRun = AskForNewRun(level);
        });
    }
}

// The stars of each difficulty, or what opens it.
void MenuPage::ShowProgress(const DifficultyManager& progress) const {
    for (const DifficultyConfig& difficulty : GetScope().Need<Configurator>().Get<DifficultyConfig>()) {
        Object& row = *difficulties->Child(size_t(difficulty.level));
        Label& state = *row.Child("state")->Get<Label>();
        const bool isOpen = difficulty.level <= progress.GetCurrentMaxDifficulty();
        const std::string opening = isOpen ? "" : WhatOpens(difficulty.level);
        row.Get<Button>()->SetInteractable(isOpen, opening);
        state.SetText(isOpen ? StarsWonIn(progress, difficulty) : Miscs::ToSpriteName("lock") + ' ' + opening);
    }
}

std::string MenuPage::WhatOpens(int difficulty) const {
    const auto& texts = GetScope().Need<Localization>();
    const auto& levels = GetScope().Need<Configurator>().Get<UserLevelConfig>();
    const auto level = std::ranges::find(levels, difficulty, &UserLevelConfig::unlock_difficulty);
    if (level == levels.end()) return texts.Translate("该难度尚未解锁");
    return texts.GetLocalizedStr("menu_opens_at_level", {fmt::format("{}", level->level + 1)});
}

void MenuPage::OnClickContinue() {
    if (_run.state == KeptRun::State::Found)
        ContinueKeptRun(GetScope().Need<LoadingManager>(), _run.summary);
    else
        _search = FindRun();
}

void MenuPage::OnClickAchievements() {
    if (!PlayerScope(GetScope()).Find<AchievementManager>())
        return HintView::ShowHint(GetScope(), "您尚未登录，请先登录");
    MenuBus(GetScope()).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Achievement});
}

void MenuPage::OnClickEndless() {
    if (!PlayerScope(GetScope()).Find<EndlessDataManager>())
        return HintView::ShowHint(GetScope(), "您尚未登录，请先登录");
    GetScope().Need<EUIViewManager>().ShowUIPanel<EndlessPage>("endless_panel");
}

void MenuPage::OnClickLessons() { GetScope().Need<EUIViewManager>().ShowUIPanel<LessonsPage>("lessons_panel"); }

Task<> MenuPage::AskForNewRun(int difficulty) {
    co_await AnyOf(*_search);  // The player may have a town to give up.
    if (_run.state == KeptRun::State::Absent) co_return co_await StartNewRun(difficulty);
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("开始新的一局会放弃已保存的进度，是否继续？"),
         .confirmCall = [this, difficulty] { _newRun = StartNewRun(difficulty); }});
}

Task<> MenuPage::StartNewRun(int difficulty) {
    Scope& scene = GetScope();
    if (auto* runs = scene.Find<DataCenter>()) co_await runs->DeleteGameSaveDocument(GameSavePathType::Normal);
    Scope& player = PlayerScope(scene);
    const auto* unlocked = player.Find<DifficultyManager>();
    LoadNormalMapLevel(player, difficulty, unlocked ? std::max(unlocked->GetDifficultyLevel(difficulty), 0) : 0);
}

void MenuPage::OnClickLanguage() {
    const bool isChinese = GetScope().Need<Localization>().GetLanguage() == Localization::Chinese;
    GetScope().Need<LanguageSetting>().Choose(isChinese ? Localization::English : Localization::Chinese);
    GetScope().Need<Scenes>().Load(MenuSceneName);  // Its texts are made anew.
}

void MenuPage::OnClickQuit() { GetScope().Need<CommonUiUtil>().OnApplicationQuit(); }

void DescribeMenuScene(Scenes& scenes) {
    scenes.Describe(MenuSceneName, [](Object& root) {
        root.GetScope().Make<Camera>();
        root.GetScope().Need<Templates>().Instantiate("MenuCanvas", root);
        root.GetScope().Need<AudioManager>().Play(Consts::MainMenuBGM);
    });
}
