/*
 * Fills dialog screens with sample content. A function receives one screen's object and either
 * calls the view component found on it or, for the start tip, switches child objects off.
 * DialogSamples, the one function visible outside, pairs screen names with these functions. A name
 * with a colon adds another state of the same screen, and AskToLeave serves two screens.
 */
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/data/rows/tableless_rows.h"
#include "view/panels/dialogs/guide_dialog_panel.h"
#include "view/panels/dialogs/system_intro_panel.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/tips_view_big.h"
#include "view/ui/widgets/dialogs/confirm_view.h"

namespace {

void AskToLeave(Object& screen) {
    screen.Get<NewConfirmView>()->ShowView({TextOf(screen, "sample_question")});
    screen.Get<NewConfirmView>()->ShowGameOverHideButton();
}

void OfferAnotherTry(Object& screen) {
    // The question and the tip are looked up separately and joined here, with the tip in italics
    // after a blank line.
    screen.Get<NewConfirmView>()->ShowView(
        {.content = TextOf(screen, "游戏失败，是否选择回到上一次战斗结束的时间重试游戏？") + "\n\n<i>" +
                    TextOf(screen, "loading_tips_5") + "</i>",
         .confirmText = TextOf(screen, "重试这场战斗"),
         .cancelText = TextOf(screen, "放弃"),
         .title = TextOf(screen, "城镇中心陷落了")});
    screen.Get<NewConfirmView>()->ShowGameOverHideButton();
}

void ShowNotice(Object& screen) { screen.Get<ConfirmView>()->Show(TextOf(screen, "探索发现了一批敌人正在向我们走来")); }

void ShowNews(Object& screen) { screen.Get<TipsViewBig>()->Init(TextOf(screen, "sample_news")); }

void IntroduceTowers(Object& panel) {
    panel.Get<SystemIntroPanel>()->Init({.key = "sample"});
    // Set after Init, so this portrait replaces whatever picture Init may have chosen for the key.
    panel.Get<SystemIntroPanel>()->image->SetSprite("guide_portrait");
}

void LetGuideSpeak(Object& panel) { panel.Get<GuideDialogPanel>()->Init({"guide_dialog_log_0"}, true); }

void ShowFirstWord(Object& tip) {
    // Works by child name, so renaming either child in the template breaks this sample.
    for (const char* later : {"second", "third"}) tip.Child(later)->SetActive(false);
}

}  // namespace

SampleList DialogSamples() {
    return {
        {"confirm_view", ShowNotice},
        {"game_start_tip", ShowFirstWord},
        {"guide_dialog_panel", LetGuideSpeak},
        {"new_confirm_view", AskToLeave},
        {"new_confirm_view:defeat", OfferAnotherTry},
        {"new_confirm_view_external", AskToLeave},
        {"system_intro_panel", IntroduceTowers},
        {"tips_view_big", ShowNews},
    };
}
