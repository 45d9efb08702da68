#include "view/hud/stock/ui_resource_modified_view.h"

#include <cmath>

#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "engine/ui/core/ui_tweens.h"

void UIResourceModifiedView::SetResourcePair(const ResourceKeyPair& diff, const IconAnchor& anchor, Vector3 offset,
                                             float delay) {
    SetResourcePair(diff);
    UISceneFollower& follower = Follower();
    follower.HangOver(anchor, offset);
    follower.UseUnscaledTime = true;
    follower.auto_destroy_after += delay;
    _delay = delay;
}

void UIResourceModifiedView::SetResourcePairDontDestroy(const ResourceKeyPair& diff, const IconAnchor& anchor,
                                                        Vector3 offset) {
    SetResourcePair(diff);
    Stay(anchor, offset);
}

void UIResourceModifiedView::SetResourcePairFloatDontDestroy(const ResourceKeyPairFloat& diff, const IconAnchor& anchor,
                                                             Vector3 offset) {
    res_change_text->SetText(GetResourceFloatRichText(diff));
    Stay(anchor, offset);
}

void UIResourceModifiedView::Stay(const IconAnchor& anchor, Vector3 offset) {
    Follower().HangOver(anchor, offset);
    Follower().auto_destroy_after = 0;
    moving = false;
}

std::string UIResourceModifiedView::GetResourceRichText(const ResourceKeyPair& diff) {
    return Miscs::ToSpriteName(diff.count < 1 ? "decrease" : "increase") +
           Miscs::ToSpriteName(diff.count, diff.key, "");
}

std::string UIResourceModifiedView::GetResourceFloatRichText(const ResourceKeyPairFloat& diff) {
    std::string text = Miscs::ToSpriteName(diff.count > 0 ? "increase" : "decrease") + Miscs::ToSpriteName(diff.key);
    for (const char digit : Miscs::NumberText(std::abs(diff.count), "N1"))
        text += Miscs::ToSpriteName(std::string("n") + digit);
    return text;
}

void UIResourceModifiedView::Started() {
    if (!moving) return;
    const float start = GetScope().Need<Random>().Float(0, showing_delay_max);
    const Vector3 place = moving_holder->GetObject().LocalPosition();
    moving_holder->GetObject().SetLocalScale({1, 0, 1});
    UiTweens::Scale(*moving_holder, 1, 0.3f).Delay(start).Eased(EaseKind::OutBack);

    const float rise = start + _delay + moving_delay;
    UiTweens::MoveLocal(*moving_holder, place + Vector3{0, moving_distance, 0}, moving_duration)
        .Delay(rise)
        .Eased(animation_ease);
    UiTweens::Fade(*canvasGroup, 0, moving_duration).Delay(rise).Eased(animation_ease);
}
