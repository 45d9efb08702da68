#include "meta/screens/rewards/reward_fly_view_animation.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/widgets/items/bag_item.h"

namespace {

std::string ProgressText(const std::string& name, int value, int total) {
    return total < 1 ? fmt::format("{} {}", name, value) : fmt::format("{} {}/{}", name, value, total);
}

}  // namespace

void RewardFlyViewAnimation::PlayBornAnimation() {
    constexpr float Outside = 1000, SlideSeconds = 0.3f;
    SimplePanelAnimation::PlayBornAnimation();
    const TweenSequence slides = NewSequence().Interval(bornBasicModule.delay);
    for (const auto& [container, from] : {std::pair(RightContainer, Outside), {LeftContainer, -Outside}}) {
        const Vector2 rest = container->AnchoredPosition();
        container->SetAnchoredPosition(rest + Vector2{from, 0});
        slides.Insert(bornBasicModule.delay,
                      UiTweens::MoveAnchored(*container, rest, SlideSeconds).Eased(EaseKind::OutCubic));
    }
    _ownBorn = slides;
}

void RewardFlyViewAnimation::PlayShowAnimation() {
    _items =
        ShowItemsSequentiallyByAnimator(ItemHolder->GetObject(), _ownBorn.Length(), ItemShowInterval, "Born", true);
}

void RewardFlyViewAnimation::PlayProgressBarAnimation(int valueBefore, int valueAfter, int valueTotal,
                                                      const std::string& valueName) {
    constexpr float RollingSeconds = 0.5f;
    CanUpgradeContainer->SetLocalScale({});
    _mayUpgrade = valueTotal > 0;
    _lastValue = valueBefore;
    ProgressBar->SetProgress(_mayUpgrade ? float(valueBefore) / float(valueTotal) : 0);
    ProgressBarText->SetText(ProgressText(valueName, valueBefore, valueTotal));
    _bar.Kill();
    _bar = GetTweens()
               .Run(*this, valueBefore, valueAfter, RollingSeconds,
                    [=, this](int value) { ShowValue(value, valueTotal, valueName); })
               .Delay(_ownBorn.Length())
               .Unscaled();
}

void RewardFlyViewAnimation::ShowValue(int value, int total, const std::string& name) {
    ProgressBarText->SetText(ProgressText(name, value, total));
    if (total > 0) ProgressBar->DoFillAmount(float(value) / float(total), 0.5f);
    if (value != _lastValue) {
        _lastValue = value;
        Pop(ProgressBarText->GetObject(), GetScope().Need<Random>().Float(1.2f, 1.3f), 0.15f);
        GetScope().Need<AudioManager>().Play("reward_fly_view_trigger");
    }
    if (_mayUpgrade && value >= total) {
        _mayUpgrade = false;
        Pop(*CanUpgradeContainer, 1.3f, 0.3f);
    }
}

void RewardFlyViewAnimation::Pop(Object& element, float scale, float seconds) const {
    RectTransform& rectangle = RectTransform::Of(element);
    GetTweens().Kill(rectangle);
    element.SetLocalScale({scale, scale, 1});
    UiTweens::Scale(rectangle, 1, seconds).Eased(EaseKind::InOutBack);
}

void RewardFlyViewAnimation::CompleteAllAnimation() {
    _ownBorn.Complete();
    _bar.Complete();
    if (!_items.Active()) return;
    _items.Complete();
    for (const Ref<Object>& item : ItemHolder->GetObject().Children()) item->Get<BagItem>()->CompleteBorn();
}

bool RewardFlyViewAnimation::IsAllComplete() const { return !_ownBorn.Active() && !_items.Active() && !_bar.Active(); }
