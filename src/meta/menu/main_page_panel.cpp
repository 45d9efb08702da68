#include "meta/menu/main_page_panel.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/text/rich_text.h"
#include "meta/roads/kept_run.h"
#include "online/player/assets/account_level.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "online/player/players/user_division.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/flying/flying_icon_stream.h"

void LevelPlate::Show(Scope& player) {
    const auto* profile = player.Find<PlayerProfile>();
    const auto* account = player.Find<AccountLevel>();
    const UserLevelInfoReply level =
        account ? account->LevelInfo().value_or(UserLevelInfoReply()) : UserLevelInfoReply();
    const auto* next = player.Need<Configurator>().Get<UserLevelConfig>().At(level.Level + 1);
    nameText->SetText(profile && profile->User() ? Miscs::EscapeMarkup(profile->User()->Name) : "");
    levelText->SetText(fmt::format("Lv.{}", level.Level + 1));
    levelBar->SetProgress(next ? float(level.LevelScore) / float(std::max(next->level_score, 1)) : 1);
    next ? expText->SetText(fmt::format("{} / {}", level.LevelScore, next->level_score)) : expText->SetKey("最高等级");
}

void MainPagePanel::Show(Scope& player) {
    const auto* division = player.Find<UserDivision>();
    const bool isKnown = division && division->DivisionInfo();
    const UserDivisionReply info = isKnown ? *division->DivisionInfo() : UserDivisionReply{.Division = 1};
    UserDivisionScoreText->SetKey("段位积分：{0}", {fmt::format("{}", info.DivisionScore)});
    UserDivisionNameText->SetText(player.Need<Localization>().GetDivisionNameByDivision(info.Division));
    DivisionIconImage->SetSprite(player.Need<PrefabManager>().GetDivisionIconSprite(info.Division - 1));
    ShowPassExp(player);
}

void MainPagePanel::ShowPassExp(Scope& player) {
    constexpr auto LastExp = UserRemoteDataUtils::Key::LAST_BATTLE_PASS_EXP;
    constexpr int MostIcons = 20;
    constexpr float SecondsBetween = 0.1f;
    const auto* passes = player.Find<UserBattlePassManager>();
    if (!passes || !passes->BattlePassInfo() || !BattlePassTrans->GetObject().IsActive()) return;
    const auto& [first, season] = std::tie(passes->BattlePassInfo()->FirstPass, passes->BattlePassInfo()->BattlePass);
    auto& remote = player.Need<UserRemoteDataUtils>();
    const int exp = (first ? first->Exp : 0) + (season ? season->Exp : 0), gained = exp - remote.GetInt(LastExp);
    if (gained != 0) remote.SetInt(LastExp, exp);
    if (gained > 0) {
        ShowFlyingIconScreenPosOnly(GetScope(), std::min((gained + 1) / 2, MostIcons), BattlePassTrans,
                                    player.Need<PrefabManager>().GetResourceIconSprite("battle_pass_exp"),
                                    SecondsBetween);
    }
}

void BattlePassPlate::Show(Scope& player) {
    auto* passes = player.Find<UserBattlePassManager>();
    if (!passes) return;
    passes->ReportLevel();
    const BattlePassProgress progress = passes->GetCurrentProgress();
    BattlePassProgressBar->SetProgress(float(progress.exp) / float(progress.span));
    BattlePassExpText->SetText(fmt::format("{} / {}", progress.exp, progress.span));
}

void WaitingSign::Updated() {
    const bool isMainPageShown = !GetScope().Need<EUIViewManager>().GetTopPanel();
    if (!std::exchange(_isMainPageShown, isMainPageShown) && isMainPageShown) Refresh();
}

Task<> StartSign::Refresh() {
    const KeptRun run = co_await FindKeptRun(GetScope(), GameSavePathType::Normal);
    if (run.state == KeptRun::State::Found)
        label->SetKey("继续，第{0}天", {std::to_string(DayOf(run.summary))});
    else
        label->SetKey("menu_start");
}

Task<> EndlessSign::Refresh() {
    auto* endless = PlayerScope(GetScope()).Find<EndlessDataManager>();
    const OwnerRef manager = endless ? OwnerRef(*endless) : OwnerRef();
    try {
        if (endless) co_await endless->LoadSaveAsync();
    } catch (const std::exception& error) {
        LogWarning("The endless run cannot be read: {}", error.what());
    }
    const bool waits = manager.Alive() && endless->EndlessLevelData();  // The player may have signed out meanwhile.
    plate->SetActive(waits);
    if (waits) label->SetKey("endless_level", {std::to_string(endless->EndlessLevelData()->CurrentLevel + 1)});
}
