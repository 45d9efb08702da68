#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/match/match_view.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/end/tab_endless_buff_item.h"

namespace {

void ShowBattleEnd(Object& panel) {
    panel.SetLocalScale({1, 1, 1});
    panel.Get<BattleGameOverPanel>()->ShowRank({.LastRank = 0, .LastScoreChange = 0});
}

// These are seen as they are at their height.
void ShowVictory(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("胜利！"); }
void ShowDefeat(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("失败！"); }

// With all that a match can bring.
OnGameEndReply LongReply() {
    return {.Scores = {{"kill", 1650, 1650},
                       {"time", 1302.4f, 651},
                       {"building", 61, 488},
                       {"resource", 2210, 442},
                       {"exp", 480, 240},
                       {"map", 0.4567f, 456},
                       {"win", -1, 0, 1.5f},
                       {"difficulty", -1, 0, 1.2f},
                       {"selection_0", -1, 0, 1.1f}},
            .GeneralReward = GeneralReward{{1, 2, 4, 8}, {294, 22, 3, 3}},
            .ScoreTotal = 7775};
}

void ShowPanel(Object& panel) {
    panel.SetLocalScale({1, 1, 1});
    panel.Get<UIAnimation>()->DoShowAnimation();
}

void ShowMatchEnd(Object& panel) {
    auto& pages = *panel.Get<GameOverPages>();
    pages.titleText->SetKey("我们守住了所有敌人的进攻！");
    ShowHeroPortrait(*pages.HeroImg);
    ShowPanel(panel);
    OnGameEndReply reply = LongReply();
    for (const LocalPlayerInfo& player : panel.GetScope().Need<MatchView>().Read<MatchSetup>().players)
        reply.PlayerScoreList.push_back({player.PlayerId, 7775 - 640 * float(reply.PlayerScoreList.size())});
    pages.ShowScore(reply);
}

void ShowMatchRewards(Object& panel) {
    ShowMatchEnd(panel);
    panel.Get<GameOverPages>()->OnScorePanelConfirmBtnClicked();
}

void ShowReplayEnd(Object& panel) {
    auto& pages = *panel.Get<GameOverPages>();
    pages.titleText->SetKey("battle_end_title");
    ShowPanel(panel);
    pages.Begin({}, "回放不计分");
    ShowHeroPortrait(*pages.HeroImg);
}

void ShowEndlessLevelEnd(Object& panel) {
    panel.Get<EndlessFinishPanel>()->TitleText->SetKey("我们守住了所有敌人的进攻！");
    ShowPanel(panel);
    panel.Get<EndlessFinishPanel>()->ShowCoinPanel({12, 830, 20, 36, 15});
}

}  // namespace

SampleList EndSamples() {
    return {
        {"battle_game_over_panel", ShowBattleEnd},
        {"endless_finish_panel", ShowEndlessLevelEnd},
        {"endless_game_over_panel", ShowMatchEnd},
        {"game_over_opening_lose", ShowDefeat},
        {"game_over_opening_win", ShowVictory},
        {"game_over_panel", ShowMatchEnd},
        {"game_over_panel:replay", ShowReplayEnd},
        {"game_over_panel:rewards", ShowMatchRewards},
        {"tab_endless_buff_item",
         [](Object& offer) {
             offer.Get<TabEndlessBuffItem>()->Init(LongRun().BuffSelections[1], LongRun().MoneyCount);
         }},
    };
}
