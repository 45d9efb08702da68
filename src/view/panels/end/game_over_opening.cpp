#include "view/panels/end/game_over_opening.h"

#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/screen_base.h"

void GameOverOpeningView::ShowBefore(ScreenBase& panel, const std::string& key, std::string_view title) {
    auto& templates = panel.GetScope().Need<Templates>();
    const auto show = [panel = Ref(panel)] {
        if (!panel) return;
        panel->GetObject().SetLocalScale({1, 1, 1});
        panel->uiAnim->DoShowAnimation();
    };
    if (!templates.Find(key)) return show();
    panel.GetObject().SetLocalScale({});
    templates.Instantiate(key, *panel.GetObject().Parent())->Get<GameOverOpeningView>()->Init(show, title);
}

void GameOverOpeningView::Init(std::function<void()> callback, std::string_view title) {
    TitleText->SetKey(title);
    GetObject().Get<UIAnimation>()->DoBornAnimation().OnComplete([this, callback = std::move(callback)] {
        if (callback) callback();
        Leave();
    });
}

void GameOverOpeningView::Leave() {
    const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>();
    animation->DoDieAnimation();
    GetScope().Need<Tweens>().After(*this, animation->destroyDelayTime, [this] { GetObject().Destroy(); }).Unscaled();
}

Tween GameOverOpeningAnimation::DoBornAnimation() {
    constexpr float CoverSeconds = 1, InnerStart = 0.3f, StaySeconds = 2;
    DrawViewBack();
    const TweenSequence opening = NewSequence();
    opening.Append(FadeInImage(*blackCover, CoverSeconds, 0, 0, 1));
    for (const Ref<Image>& edge : edgeCover) {
        edge->SetFillAmount(0);
        opening.Join(UiTweens::Fill(*edge, 1, CoverSeconds).Eased(EaseKind::OutCubic));
    }
    opening.Join(FadeInImage(*IconOutline, CoverSeconds, 0, 0, 1));
    opening.Insert(InnerStart, FadeInImage(*IconInner, CoverSeconds, 0, 0, 1));
    BurstInto(opening);
    return opening.Interval(StaySeconds);
}

void GameOverOpeningAnimation::DrawViewBack() const {
    constexpr float ViewSeconds = 1.5f;
    auto* camera = GetScope().Find<CameraHolder>();
    if (!camera) return;
    const auto set = [camera](float distance) { camera->SetCameraDistance(distance); };
    GetTweens()
        .Run(*camera, camera->CameraDistance(), camera->GetCameraDistanceRange().max, ViewSeconds, set)
        .Eased(EaseKind::OutCubic)
        .Unscaled();
}

void GameOverOpeningAnimation::BurstInto(const TweenSequence& opening) const {
    constexpr float BurstSeconds = 0.3f, IconRise = 60;
    RectTransform& icon = IconMain->GetRectTransform();
    opening.Call([this] {
        GetScope().Need<AudioManager>().Play(SFXKey);
        uips->Play();
    });
    opening.Append(FadeInImage(*IconMain, BurstSeconds, 0, 0, 1));
    opening.Join(
        UiTweens::MoveAnchored(icon, {icon.AnchoredPosition().x, IconRise}, BurstSeconds).Eased(EaseKind::OutBack));
    for (const Ref<Image>& outline : {IconOutline, IconInner})
        opening.Join(UiTweens::Fade(*outline, 0, BurstSeconds / 2));
    bannerText->SetAlpha(0);
    opening.Join(UiTweens::Fade(*bannerText, 1, BurstSeconds));
    opening.Join(
        FadeInWithScale(bannerText->GetRectTransform(), BurstSeconds, 0, {3, 3, 3}, {1, 1, 1}, EaseKind::OutBack));
    opening.Join(FadeInWithScale(*bannerImageRect, BurstSeconds, 0, {0, 1, 1}, {1, 1, 1}, EaseKind::OutBack));
}

Tween GameOverOpeningAnimation::DoDieAnimation() {
    const TweenSequence leaving = NewSequence().Append(UiTweens::Fade(*rootCanvas, 0, DieDuration));
    for (const Ref<Image>& edge : edgeCover)
        leaving.Join(UiTweens::Fill(*edge, 0, DieDuration).Eased(EaseKind::OutCubic));
    return leaving;
}
