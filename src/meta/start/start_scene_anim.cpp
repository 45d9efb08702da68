#include "meta/start/start_scene_anim.h"

#include <climits>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

constexpr Color StartCoverDark = {0, 0, 0, 1}, StartCoverClear = {0, 0, 0, 0};
constexpr float FlareSeconds = 0.4f;

// Makes the image opaque, then fades it to its usual alpha.
void FadeFlare(Image& image) {
    const float usual = image.Alpha();
    image.SetAlpha(1);
    UiTweens::Fade(image, usual, FlareSeconds);
}

void GrowFlare(Image& image, Vector3 scale) {
    auto& element = image.GetRectTransform();
    element.GetObject().SetLocalScale({1, 1, 1});
    UiTweens::Scale(element, scale, FlareSeconds).Eased(EaseKind::OutCubic);
}

}  // namespace

void StartSceneAnim::BornAnim() {
    constexpr float StartScale = 1.3f;
    imgScreenshotBlur->SetAlpha(0);
    imgContinueHightlight->SetAlpha(0);
    imgBlackCover->SetColor(StartCoverDark);
    imgBlackCover->GetObject().SetSiblingIndex(logoHolder->GetObject().SiblingIndex());  // Keeps the logo visible.
    UiTweens::Tint(*imgBlackCover, StartCoverClear, bornDuration).Delay(bornDelay);
    for (const Ref<RectTransform>& holder : {logoHolder, infoHolder}) {
        holder->GetObject().SetLocalScale({StartScale, StartScale, StartScale});
        UiTweens::Scale(*holder, 1, bornDuration).Delay(bornDelay).Eased(EaseKind::OutCubic);
    }
    btnCanvasGroup->alpha = 0;
    UiTweens::Fade(*btnCanvasGroup, 1, bornDuration).Delay(bornDelay);
}

void StartSceneAnim::CloseAnim() {
    constexpr float CoverDelay = 0.3f;
    auto& tweens = GetScope().Need<Tweens>();
    for (const Owner* target :
         std::initializer_list<const Owner*>{&*imgBlackCover, &*logoHolder, &*infoHolder, &*btnCanvasGroup})
        tweens.Complete(*target);
    FadeFlare(*imgScreenshotBlur);
    FadeFlare(*imgLogoBlur);
    GrowFlare(*imgLogoBlur, {1.5f, 1.5f, 1.5f});
    imgContinueHightlight->SetAlpha(1);
    UiTweens::Fade(*imgContinueHightlight, 0, FlareSeconds);
    GrowFlare(*imgContinueHightlight, {1.5f, 1, 1});
    imgBlackCover->GetObject().SetSiblingIndex(INT_MAX);
    UiTweens::Tint(*imgBlackCover, StartCoverDark, FlareSeconds).Delay(CoverDelay);
}
