#include "meta/screens/mall/help_view_animation.h"

#include "engine/ui/core/rect_transform.h"
#include "engine/ui/core/ui_tweens.h"

void HelpViewAnimation::PlayBornAnimation() {
    constexpr float Offset = -150, NodeSeconds = 0.4f, Overlap = 0.2f, ButtonSeconds = 0.3f;
    SimplePanelAnimation::PlayBornAnimation();
    const TweenSequence slides = NewSequence();
    float start = 0;
    for (const Ref<CanvasGroup>& node : NodeCanvasGroups) {
        RectTransform& element = RectTransform::Of(node->GetObject());
        const Vector3 rest = node->GetObject().LocalPosition();
        node->GetObject().SetLocalPosition(rest + Vector3{Offset, 0, 0});
        node->alpha = 0;
        slides.Insert(start, UiTweens::Fade(*node, 1, NodeSeconds).Eased(EaseKind::OutCubic));
        slides.Insert(start, UiTweens::MoveLocal(element, rest, NodeSeconds).Eased(EaseKind::OutCubic));
        start += NodeSeconds - Overlap;
    }
    ConfirmButton->GetObject().SetLocalScale({0, 0, 1});
    slides.Append(
        UiTweens::Scale(RectTransform::Of(ConfirmButton->GetObject()), 1, ButtonSeconds).Eased(EaseKind::OutCubic));
}
