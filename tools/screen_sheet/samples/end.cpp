/*
 * Fills the screens that close a battle, a match, an endless level or a replay. LongReply and
 * LongestReply build score replies, ShowMatchEndWith adds the players and hands the reply to the
 * pages, and the reward samples then press the score page's confirm button to move on. The order
 * matters: title and entrance come first, then scores, then the click. The long variants also
 * finish running animations, so that the widest numbers are seen at rest.
 */
#include "engine/motion/tweens.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/match/match_view.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/end/game_over_panel_animation.h"
#include "view/panels/end/tab_endless_buff_item.h"

namespace {

void ShowBattleEnd(Object& panel) {
    // Sets the full scale directly and starts no entrance animation, unlike ShowPanel below.
    panel.SetLocalScale({1, 1, 1});
    panel.Get<BattleGameOverPanel>()->ShowRank({.LastRank = 0, .LastScoreChange = 0});
}

// These don't call GameOverOpeningView::Init, because it would also start the banner's animation.
void ShowVictory(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("胜利！"); }
void ShowDefeat(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("失败！"); }

// The numbers agree with each other. The six scored lines add up to 1650 + 651 + 488 + 442 + 240 +
// 456 = 3927, and the three multipliers give 1.5 * 1.2 * 1.1 = 1.98, so the total is 7775 after
// dropping the fraction. Lines that only multiply carry -1 as Original and 0 as Score.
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

// Widens the numbers of LongReply to test the layout, so here the total no longer follows from the
// lines.
OnGameEndReply LongestReply() {
    OnGameEndReply reply = LongReply();
    for (ScoreUnit& line : reply.Scores) {
        // The thresholds keep each line's kind. The map share of 0.4567 and the -1 marks stay as
        // they are, while 1650 becomes 98765. In the same way a zero score stays zero.
        if (line.Original > 1) line.Original = 98'765;
        if (line.Score > 0) line.Score = 3'000;
        if (line.Multipler > 1) line.Multipler = 12.34f;
    }
    // The two lists run in parallel, so an item added to one needs its count at the same place in
    // the other.
    reply.GeneralReward = GeneralReward{{1, 0, 2, 3, 16, 4, 8}, {98'765, 9'876, 9'876, 9'876, 1, 999, 999}};
    reply.ScoreTotal = 987'654;
    return reply;
}

void ShowPanel(Object& panel) {
    panel.SetLocalScale({1, 1, 1});
    panel.Get<UIAnimation>()->DoShowAnimation();
}

// Takes the reply by value, because it appends the players of the current match before showing it.
void ShowMatchEndWith(Object& panel, OnGameEndReply reply) {
    auto& pages = *panel.Get<GameOverPages>();
    pages.titleText->SetKey("我们守住了所有敌人的进攻！");
    ShowHeroPortrait(*pages.HeroImg);
    ShowPanel(panel);
    // The list size is read before each push, so the first player gets the full total and each
    // later one 640 less: 7775, 7135, 6495 and so on.
    for (const LocalPlayerInfo& player : panel.GetScope().Need<MatchView>().Read<MatchSetup>().players)
        reply.PlayerScoreList.push_back(
            {player.PlayerId, reply.ScoreTotal - 640 * float(reply.PlayerScoreList.size())});
    pages.ShowScore(reply);
}

void ShowMatchEnd(Object& panel) { ShowMatchEndWith(panel, LongReply()); }

// Ends the panel's entrance, and then the animation of its lines or rewards.
void SkipAnimation(Object& panel) {
    // Each pass completes one stage. A single pass would end the entrance and leave the lines or
    // rewards still moving.
    for (int part = 0; part < 2; ++part) panel.GetScope().Need<Tweens>().Complete(*panel.Get<GameOverPanelAnimation>());
}

void ShowLongestMatchEnd(Object& panel) {
    ShowMatchEndWith(panel, LongestReply());
    SkipAnimation(panel);
}

void ShowMatchRewards(Object& panel) {
    ShowMatchEnd(panel);
    panel.Get<GameOverPages>()->OnScorePanelConfirmBtnClicked();
}

// Animations are skipped twice: once inside ShowLongestMatchEnd before the click, and again here
// for the rewards that the click brings up.
void ShowLongestMatchRewards(Object& panel) {
    ShowLongestMatchEnd(panel);
    panel.Get<GameOverPages>()->OnScorePanelConfirmBtnClicked();
    SkipAnimation(panel);
}

void ShowReplayEnd(Object& panel) {
    auto& pages = *panel.Get<GameOverPages>();
    pages.titleText->SetKey("battle_end_title");
    ShowPanel(panel);
    // Passes an empty first argument and a message in place of scores, so ShowScore isn't called
    // for a replay.
    pages.Begin({}, "回放不计分");
    ShowHeroPortrait(*pages.HeroImg);
}

void ShowEndlessLevelEnd(Object& panel, const EndlessLevelCoins& coins) {
    panel.Get<EndlessFinishPanel>()->TitleText->SetKey("我们守住了所有敌人的进攻！");
    ShowPanel(panel);
    panel.Get<EndlessFinishPanel>()->ShowCoinPanel(coins);
}

}  // namespace

SampleList EndSamples() {
    return {
        {"battle_game_over_panel", ShowBattleEnd},
        {"endless_finish_panel",
         [](Object& panel) {
             ShowEndlessLevelEnd(panel, {12, 830, 20, 36, 15});
         }},
        {"endless_finish_panel:long",
         [](Object& panel) {
             ShowEndlessLevelEnd(panel, {99, 35'999, 20, 9'876, 9'876});
             SkipAnimation(panel);
         }},
        {"endless_game_over_panel", ShowMatchEnd},
        {"endless_game_over_panel:long", ShowLongestMatchEnd},
        {"game_over_opening_lose", ShowDefeat},
        {"game_over_opening_win", ShowVictory},
        {"game_over_panel", ShowMatchEnd},
        {"game_over_panel:long", ShowLongestMatchEnd},
        {"game_over_panel:long_rewards", ShowLongestMatchRewards},
        {"game_over_panel:replay", ShowReplayEnd},
        {"game_over_panel:rewards", ShowMatchRewards},
        {"tab_endless_buff_item",
         [](Object& offer) {
             // Takes the second offer, so the shared LongRun must hold at least two.
             offer.Get<TabEndlessBuffItem>()->Init(LongRun().BuffSelections[1], LongRun().MoneyCount);
         }},
    };
}
