/*
 * Shows what a won endless level has earned. Init first waits for the result to be saved, then
 * fills the panel, with the opening view shown before it. Each source of coins gets its own line,
 * and a separate item holds the total. Continuing leads to the endless panel.
 */
#include "view/panels/end/endless_finish_panel.h"

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "online/player/match_player.h"
#include "online/player/results/match_results.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// Zero scale keeps the panel out of sight while Init waits for the save.
void EndlessFinishPanel::OnAwake() { GetObject().SetLocalScale({}); }

// Saves the level's result before the panel appears.
Task<> EndlessFinishPanel::Init() {
    const EndlessLevelCoins coins =
        co_await PlayerScope(GetScope()).Need<MatchResults>().FinishEndlessLevel(GetScope().Need<MatchView>());
    TitleText->SetKey("我们守住了所有敌人的进攻！");
    ShowHeroPortrait(*HeroImg);
    GameOverOpeningView::ShowBefore(*this, "game_over_opening_win", "胜利！");
    ShowCoinPanel(coins);
}

void EndlessFinishPanel::ShowCoinPanel(const EndlessLevelCoins& coins) {
    const auto& texts = GetScope().Need<Localization>();
    AddLine(texts.Translate("完成关卡"), coins.forLevel);
    AddLine(texts.Translate("抵御波次：{0}", {std::to_string(coins.waveCount)}), coins.forWaves);
    AddLine(texts.Translate("通关时长：") + Miscs::FromSecondToTimeStringFormatSimple(texts, coins.realTime),
            coins.forTime);
    const std::string money = Miscs::ToSpriteName("endless_money");
    // The base score of 0 leaves the score text empty; the total is set as the item's result
    // instead.
    TotalCoinItem->Init(texts.Translate("获得秘籍"), 0, 1, nullptr, false, money);
    TotalCoinItem->SetResultPrefix(money);
    TotalCoinItem->SetResult(coins.Total());
    // Starts last, when the lines and the total are in place.
    uiAnim->PlaySpecialAnimation1();
}

// The multiplier of 1 hides the multiplier text, and the null rule means that no battle experience
// is shown.
void EndlessFinishPanel::AddLine(std::string_view title, int coins) {
    GetScope()
        .Need<Templates>()
        .Instantiate("endless_finish_content_item", *ScoreContentHolder)
        ->Get<GameOverContentItem>()
        ->Init(title, coins, 1, nullptr, true, Miscs::ToSpriteName("endless_money"));
}

void EndlessFinishPanel::OnClickContinue() {
    GetScope().Need<EUIViewManager>().ShowUIPanel<EUIBasePanel>("endless_panel");
    Close();
}
