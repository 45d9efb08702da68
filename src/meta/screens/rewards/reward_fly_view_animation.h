/*
 * Declares the animations of a panel that presents rewards: its birth, the entrance of the cards
 * and a progress bar that runs from one value to another. The tweens are kept as members, so that
 * methods called later can still reach the animations started earlier.
 */
#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/basic/progress_bar.h"

class RewardFlyViewAnimation : public SimplePanelAnimation {
public:
    Ref<RectTransform> LeftContainer, RightContainer, ItemHolder;
    float ItemShowInterval = 0.05f;
    // The leading colons name the global type, because inside the class this member hides it.
    Ref<::ProgressBar> ProgressBar;
    Ref<Label> ProgressBarText;
    Ref<Object> CanUpgradeContainer;

    void PlayBornAnimation() override;
    void PlayShowAnimation() override;  // Animates the cards.

    // The bar stays empty if `valueTotal` is below 1.
    void PlayProgressBarAnimation(int valueBefore, int valueAfter, int valueTotal, const std::string& valueName);

    void CompleteAllAnimation();
    bool IsAllComplete() const;

    RECORD_OF_BASE(RewardFlyViewAnimation, SimplePanelAnimation, LeftContainer, RightContainer, ItemHolder,
                   ItemShowInterval, ProgressBar, ProgressBarText, CanUpgradeContainer)

private:
    void ShowValue(int value, int total, const std::string& name);
    void Pop(Object& element, float scale, float seconds) const;

    Tween _ownBorn, _items, _bar;
    int _lastValue = 0;
    bool _mayUpgrade = false;  // Whether CanUpgradeContainer appears once the bar is full.
};
