#include "view/panels/battle_cards/battle_card_play_view_animation.h"

#include "engine/base/scope.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"

namespace {

constexpr float PlaySeconds = 0.2f;  // How long most steps take.
constexpr Vector3 Unturned = {0, 1, 1}, Upright = {1, 1, 1};

// How far cards shake. Farther, the bright cards over the dark town would flicker, which can cause seizures.
constexpr float ShakeDistance = 12;

}  // namespace

Tween BattleCardPlayViewAnimation::PlayCardBornAnimation() {
    constexpr float PauseSeconds = 0.3f, SlideSeconds = 0.3f, BackDistance = 1000;
    RectTransform& words = OpeningText->GetRectTransform();
    const TweenSequence born = NewSequence().Interval(AnimStartDelay);

    born.Append(FadeInWithScale(*OpeningImg, PlaySeconds, 0, Unturned, Upright, EaseKind::OutCubic));
    words.GetObject().SetLocalScale({});
    born.Call([&words] { words.GetObject().SetLocalScale({2, 2, 2}); });
    born.Append(UiTweens::Scale(words, 1, PlaySeconds).Eased(EaseKind::InOutCubic)).Interval(PauseSeconds);
    born.Append(UiTweens::Scale(*OpeningImg, Vector3{1, 0, 1}, PlaySeconds));
    born.Join(UiTweens::Fade(*OpeningText, 0, PlaySeconds));

    const float slideStart = born.Length();
    born.Append(SlideIn(*PlayingEmptyCard, -BackDistance));
    born.Insert(slideStart + SlideSeconds - PlaySeconds, SlideIn(*OpponentEmptyCard, BackDistance));
    born.Interval(PauseSeconds);

    const auto turnBoth = [&](const Ref<RectTransform>& one, const Ref<RectTransform>& other, Vector3 scale,
                              float seconds, EaseKind ease) {
        born.Append(UiTweens::Scale(*one, scale, seconds).Eased(ease));
        born.Join(UiTweens::Scale(*other, scale, seconds).Eased(ease));
    };
    turnBoth(PlayingEmptyCard, OpponentEmptyCard, Unturned, PlaySeconds, EaseKind::InCubic);
    born.Call([this] { PlaySound("battle_card_play_view_card_flip"); });
    for (const Ref<RectTransform>& card : {PlayingCard, OpponentCard}) card->GetObject().SetLocalScale(Unturned);
    turnBoth(PlayingCard, OpponentCard, Upright, PlaySeconds / 2, EaseKind::OutCubic);
    return born.Interval(PauseSeconds);
}

Tween BattleCardPlayViewAnimation::SlideIn(RectTransform& back, float from) const {
    constexpr float SlideSeconds = 0.3f;
    const Vector2 rest = back.AnchoredPosition();
    back.SetAnchoredPosition(rest + Vector2{0, from});
    return UiTweens::MoveAnchored(back, rest, SlideSeconds).Eased(EaseKind::InOutBack);
}

Tween BattleCardPlayViewAnimation::PlayCardEffectAnimation(RectTransform& card, Ref<RectTransform> target, Label& text,
                                                           Ref<RectTransform> counter) {
    constexpr float Lifted = 50;
    const auto moveTo = [&card](float y) {
        return UiTweens::MoveAnchored(card, {card.AnchoredPosition().x, y}, PlaySeconds);
    };
    text.GetObject().SetLocalScale({});
    const TweenSequence effect = NewSequence();
    effect.Append(UiTweens::Scale(card, 1.2f, PlaySeconds).Eased(EaseKind::OutCubic));
    effect.Join(moveTo(Lifted).Eased(EaseKind::OutCubic)).Interval(PlaySeconds);
    if (counter) BeCountered(effect, card, !target, text, *counter);
    if (target) Strike(effect, card, *target);
    effect.Append(moveTo(-Lifted).Eased(EaseKind::InCubic));
    effect.Join(UiTweens::Scale(card, 1, PlaySeconds).Eased(EaseKind::InCubic));
    effect.Join(UiTweens::Fade(text, 0, PlaySeconds));
    return effect.Interval(PlaySeconds);
}

void BattleCardPlayViewAnimation::BeCountered(const TweenSequence& effect, RectTransform& card, bool isBanned,
                                              Label& text, RectTransform& counter) {
    constexpr float Jolts = 50;
    effect.Call([this, &card, isBanned, &text, &counter] {
        PlaySound("battle_card_play_view_counter");
        text.GetObject().SetLocalScale({2, 2, 2});
        PlayAt(CounterPs, counter);
        if (isBanned) PlayAt(BannedPs, card);
    });
    effect.Append(UiTweens::Scale(text.GetRectTransform(), 1, PlaySeconds).Eased(EaseKind::OutCubic));
    effect.Join(Shake(counter, PlaySeconds, Jolts));
    if (isBanned) effect.Join(Shake(card, PlaySeconds, Jolts));
    effect.Interval(PlaySeconds);
}

void BattleCardPlayViewAnimation::Strike(const TweenSequence& effect, RectTransform& card, RectTransform& target) {
    constexpr float FlySeconds = 0.15f, ReturnSeconds = 0.1f, ShakeSeconds = 0.3f;
    const Vector3 home = card.GetObject().Position();
    effect.Append(UiTweens::Move(card, target.GetObject().Position(), FlySeconds).Eased(EaseKind::InOutCirc));
    effect.Call([this, &target] {
        PlayAt(HitPs, target);
        PlaySound("battle_card_play_view_hit");
    });
    effect.Append(Shake(*animContainer, ShakeSeconds, 30));
    effect.Join(UiTweens::Move(card, home, ReturnSeconds).Eased(EaseKind::OutCirc));
}

Tween BattleCardPlayViewAnimation::Shake(RectTransform& element, float seconds, float jolts) const {
    Object& object = element.GetObject();
    const auto get = [&object] { return object.LocalPosition(); };
    const auto set = [&object](Vector3 position) { object.SetLocalPosition(position); };
    return GetTweens().Shake(element, get, set, {ShakeDistance, ShakeDistance, 0}, jolts, seconds).Unscaled();
}

void BattleCardPlayViewAnimation::PlayAt(const Ref<CanvasParticles>& particles, const RectTransform& element) const {
    particles->GetObject().SetPosition(element.GetObject().Position());
    particles->Play();
}

void BattleCardPlayViewAnimation::PlaySound(const char* key) const { GetScope().Need<AudioManager>().Play(key); }
