/*
 * Reveals the items of a reward list one after another and announces a title by letting it shrink
 * and change from white to its colour. The button stays blocked during the reveal, and the last
 * step of the same sequence releases it.
 */
#include "meta/screens/rewards/treasure_box_open_result_view_animation.h"

#include "engine/ui/core/ui_tweens.h"
#include "view/ui/widgets/items/treasure_box_reward_item.h"

void TreasureBoxOpenResultViewAnimation::PlayShowAnimation() {
    const TweenSequence reveal = NewSequence().Interval(ItemShowDelay);
    for (const Ref<Object>& item : ItemContainer->Children()) {
        item->SetLocalScale({});  // Invisible, but keeps its place.
        reveal.Call([item] {
            item->SetLocalScale({1, 1, 1});
            item->Get<TreasureBoxRewardItem>()->OnReward();
        });
        // With the default times, three items appear after 0.2, 0.35 and 0.5 seconds, and the
        // button works again after 0.65.
        reveal.Interval(ItemShowInterval);
    }
    ContinueText->GetObject().SetActive(false);
    ClickButton->interactable = false;
    reveal.Call([this] {
        ContinueText->GetObject().SetActive(true);
        ClickButton->interactable = true;
    });
}

void TreasureBoxOpenResultViewAnimation::AnnounceTitle(float startScale) {
    _title.Kill();
    // The tint ends at the colour the title has now, so callers must set that colour before they
    // start the animation.
    const Color color = TitleText->GetColor();
    TitleText->GetObject().SetLocalScale(Vector3{1, 1, 1} * startScale);
    TitleText->SetColor({1, 1, 1, 1});
    _title =
        NewSequence()
            .Append(UiTweens::Scale(TitleText->GetRectTransform(), 1, QualityAnimDuration).Eased(EaseKind::InOutBack))
            .Join(UiTweens::Tint(*TitleText, color, QualityAnimDuration));
}
