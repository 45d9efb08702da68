#include "meta/screens/players/division_info_changed_panel_animation.h"

#include "engine/base/scope.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"

namespace {

constexpr float BandOpens = 0.3f, ResultBegins = 1.3f, ScoreBegins = 1.5f, BandGrows = 2.1f, DivisionBegins = 2.4f,
                DivisionStands = 3.15f;
constexpr float ScoreStep = 0.2f;
constexpr Vector3 NarrowBand = {1, 0.4f, 1};

void HoldBack(Graphic& text, float scale) {
    text.SetAlpha(0);
    text.GetObject().SetLocalScale({scale, scale, 1});
}

Tween EasedOut(const Tween& tween) { return tween.Eased(EaseKind::OutCubic); }

Tween RaiseScore(const Graphic& text, float y) {
    const Vector3 place = text.GetObject().LocalPosition();
    return EasedOut(UiTweens::MoveLocal(text.GetRectTransform(), {place.x, y, place.z}, ScoreStep));
}

}  // namespace

void DivisionInfoChangedPanelAnimation::PlayShowAnimation() {
    GetScope().Need<AudioManager>().Play("division_info_changed_panel_trigger_begin");
    PutAtStart();
    const TweenSequence show = NewSequence();
    AddBeginning(show);
    AddScore(show);
    AddDivision(show);
}

void DivisionInfoChangedPanelAnimation::PutAtStart() const {
    constexpr float BeginScale = 5, ScoreScale = 2;
    ContinueButton->GetObject().SetActive(false);
    MaskContainer->GetObject().SetLocalScale({1, 0, 1});
    for (const Ref<CanvasGroup>& group : {BeginCanvasGroup, ResultCanvasGroup, ShineCanvasGroup}) group->alpha = 0;
    BeginCanvasGroup->GetObject().SetLocalScale({BeginScale, BeginScale, 1});
    HoldBack(*ScoreTitle, ScoreScale);
    HoldBack(*ScoreText, ScoreScale);
    DivisionIconImage->SetAlpha(0);
    DivisionNameText->SetAlpha(0);
}

void DivisionInfoChangedPanelAnimation::AddBeginning(const TweenSequence& show) const {
    show.Insert(0, EasedOut(UiTweens::Scale(*MaskContainer, NarrowBand, BandOpens)))
        .Insert(0, UiTweens::Fade(*BeginCanvasGroup, 1, BandOpens))
        .Insert(0, EasedOut(UiTweens::Scale(BeginCanvasGroup->GetRectTransform(), 1, BandOpens)))
        .Insert(ResultBegins, UiTweens::Fade(*BeginCanvasGroup, 0, ScoreStep))
        .Insert(ResultBegins, UiTweens::Fade(*ResultCanvasGroup, 1, ScoreStep));
}

// The score appears in the middle, then makes room for the division.
void DivisionInfoChangedPanelAnimation::AddScore(const TweenSequence& show) const {
    constexpr float TextDelay = 0.1f, MoveDelay = 0.1f, TitleHeight = 300, TextHeight = 280;
    for (const Ref<Label>& text : {ScoreTitle, ScoreText}) {
        show.Insert(text == ScoreText ? ScoreBegins + TextDelay : ScoreBegins, UiTweens::Fade(*text, 1, ScoreStep))
            .Insert(ScoreBegins, EasedOut(UiTweens::Scale(text->GetRectTransform(), 1, ScoreStep)))
            .Insert(BandGrows + MoveDelay, RaiseScore(*text, text == ScoreText ? TextHeight : TitleHeight));
    }
    show.Insert(BandGrows, EasedOut(UiTweens::Scale(*MaskContainer, 1, ScoreStep)));
}

void DivisionInfoChangedPanelAnimation::AddDivision(const TweenSequence& show) const {
    constexpr float FadeSeconds = 0.5f, NameDelay = 0.25f;
    const auto flourish = [this] {
        if (UiPsBurst) UiPsBurst->Play();
        GetScope().Need<AudioManager>().Play("division_info_changed_panel_trigger_show");
    };
    show.Insert(DivisionBegins, NewSequence().Call(flourish))
        .Insert(DivisionBegins, UiTweens::Fade(*ShineCanvasGroup, 1, FadeSeconds))
        .Insert(DivisionBegins, UiTweens::Fade(*DivisionIconImage, 1, FadeSeconds))
        .Insert(DivisionBegins + NameDelay, UiTweens::Fade(*DivisionNameText, 1, FadeSeconds))
        .Insert(DivisionStands, NewSequence().Call([this] { ContinueButton->GetObject().SetActive(true); }));
}
