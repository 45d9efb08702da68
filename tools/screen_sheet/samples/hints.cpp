#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_text.h"

namespace {

void AnnounceWave(Object& screen) {
    screen.Get<CommonAlterView>()->Init(TextOf(screen, "第{0}波进攻！\n还剩下{1}个波次！", {"3", "5"}));
}

void AnnounceLastWave(Object& screen) {
    screen.Get<WarningAlertView>()->Init(TextOf(screen, "最后一波！！\n敌人倾巢而出！！！"));
}

void ShowLongHint(Object& screen) {
    screen.Get<HintText>()->SetText(TextOf(screen, "当所有玩家都解锁城镇中心的升级科技后，才能升级城镇中心"));
}

void ShowEffect(Object& screen) {
    screen.Get<MessageText>()->SetText(TextOf(screen, "触发了效果：{0}", {TextOf(screen, "本次探索返还全部所需资源")}));
}

// Held still, for it begins beyond the screen.
void ShowChatLine(Object& screen) {
    screen.Get<BulletText>()->SetText(TextOf(screen, "sample_chat"));
    screen.Get<BulletText>()->SetEnabled(false);
    screen.SetLocalScale({1, 1, 1});
}

}  // namespace

SampleList HintSamples() {
    return {
        {"bullet_text", ShowChatLine}, {"common_alert_view", AnnounceWave},
        {"hint_text", ShowLongHint},   {"hint_text_external", ShowLongHint},
        {"message_text", ShowEffect},  {"warning_alert_view", AnnounceLastWave},
    };
}
