/*
 * Shows short hints, alerts and messages with sample texts. Each function looks up its text
 * through TextOf, or has DescribeReport compose it, and hands the finished string to the view on
 * the screen. ShowLongHint is listed for two screens, and message_text appears three times with
 * different contents.
 */
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/match/room/battle_manager.h"
#include "view/panels/battle_cards/battle_card_play_view.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_text.h"

namespace {

void AnnounceWave(Object& screen) {
    // The list fills the placeholders by position: {0} becomes 3 and {1} becomes 5.
    screen.Get<CommonAlterView>()->Init(TextOf(screen, "第{0}波进攻！\n还剩下{1}个波次！", {"3", "5"}));
}

void AnnounceLastWave(Object& screen) {
    screen.Get<WarningAlertView>()->Init(TextOf(screen, "最后一波！！\n敌人倾巢而出！！！"));
}

void ShowLongHint(Object& screen) {
    screen.Get<HintText>()->SetText(TextOf(screen, "当所有玩家都解锁城镇中心的升级科技后，才能升级城镇中心"));
}

void ShowEffect(Object& screen) {
    // The inner text is looked up first and then put into the outer one, so both parts are
    // localised.
    screen.Get<MessageText>()->SetText(TextOf(screen, "触发了效果：{0}", {TextOf(screen, "本次探索返还全部所需资源")}));
}

void TellOfBattleCards(Object& screen) {
    // Static, because the report below refers to this row by address. The resource lists run in
    // parallel: 40 wood and 25 food.
    static const BattleCardConfig Attack{
        .type = CardType::Attack, .res_key_list = {"wood", "food"}, .res_count_list = {40, 25}, .buff_list = {5}};
    // Both sides play the same card, and the flags let its effects reach both the opponent and the
    // local player.
    screen.Get<MessageText>()->SetText(DescribeReport(screen.GetScope(), {.ownCard = {0, &Attack},
                                                                          .opponentCard = {1, &Attack},
                                                                          .opponentId = 4711,
                                                                          .ownReachesOpponent = true,
                                                                          .ownReachesMe = true,
                                                                          .theirsReachesMe = true}));
}

// A very wide name shows how the line copes with its longest player name.
void TellWhoLeft(Object& screen) { screen.Get<MessageText>()->SetText(TextOf(screen, "{0}离开了对局", {WidestName})); }

// Keeps the line still. A moving line would begin outside the screen.
void ShowChatLine(Object& screen) {
    screen.Get<BulletText>()->SetText(TextOf(screen, "sample_chat"));
    screen.Get<BulletText>()->SetEnabled(false);
    screen.SetLocalScale({1, 1, 1});
}

}  // namespace

SampleList HintSamples() {
    return {
        {"bullet_text", ShowChatLine},      {"common_alert_view", AnnounceWave},
        {"hint_text", ShowLongHint},        {"hint_text_external", ShowLongHint},
        {"message_text", ShowEffect},       {"message_text:cards", TellOfBattleCards},
        {"message_text:left", TellWhoLeft}, {"warning_alert_view", AnnounceLastWave},
    };
}
