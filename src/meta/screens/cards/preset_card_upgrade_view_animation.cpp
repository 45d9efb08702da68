/*
 * Plays the upgrade result as one sequence: a delay, particles, title, level, both side
 * containers, the lines, the buffs, and at last the close button. The texts, containers and close
 * button are put in their starting states at once, while their tweens wait for their turn, so they
 * don't show in their final places during the delay.
 */
#include "meta/screens/cards/preset_card_upgrade_view_animation.h"

#include "engine/ui/core/ui_tweens.h"

void PresetCardUpgradeViewAnimation::PlayShowAnimation() {
    constexpr float Outside = 1000, PopScale = 2, PopSeconds = 0.3f, CloseSeconds = 0.2f;
    const TweenSequence show = NewSequence().Interval(DelayTime).Call([this] {
        if (UIParticle) UIParticle->Play();
    });
    for (const Ref<RectTransform>& text : {TitleTextHolder, LevelTextHolder}) {
        text->GetObject().SetLocalScale({});
        // Each text jumps from scale 0 to 2 when its turn comes, then shrinks to 1.
        show.Call([text] { text->GetObject().SetLocalScale(Vector3{1, 1, 1} * PopScale); });
        show.Append(UiTweens::Scale(*text, 1, PopSeconds).Eased(EaseKind::InOutBack));
    }
    // Join makes the right container slide together with the left one.
    show.Append(SlideIn(*LeftContainer, -Outside)).Join(SlideIn(*RightContainer, Outside));
    show.Append(ShowLines(*ItemHolder)).Interval(ItemShowInterval).Append(ShowLines(*BuffHolder));

    CloseButtonHolder->GetObject().SetLocalScale({});
    show.OnComplete(
        [this] { UiTweens::Scale(*CloseButtonHolder, 1, CloseSeconds).Eased(EaseKind::OutBack).Unscaled(false); });
}

Tween PresetCardUpgradeViewAnimation::SlideIn(RectTransform& container, float from) const {
    constexpr float SlideSeconds = 0.3f;
    // Read before the container is moved, as it is the slide's target. With a rest x of 200 and
    // `from` at -1000, the slide runs from -800 to 200.
    const Vector2 rest = container.AnchoredPosition();
    container.SetAnchoredPosition(rest + Vector2{from, 0});
    return UiTweens::MoveAnchored(container, rest, SlideSeconds).Eased(EaseKind::OutBack);
}

Tween PresetCardUpgradeViewAnimation::ShowLines(RectTransform& holder) {
    constexpr float ScrollSeconds = 0.1f;
    return ShowItemsSequentially(holder.GetObject(), 0, ItemShowInterval, "sfx_card_items",
                                 [this] { ItemScrollRect->ToEnd(ScrollSeconds); });
}
