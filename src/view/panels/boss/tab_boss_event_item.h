#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

struct BossEventConfig;

// One of a boss's offers: what it costs or brings, and what it does to his attack.
class TabBossEventItem : public Component {
public:
    Ref<Label> TitleText, DescText, BuffText;
    Ref<Image> Icon, SelectImage;
    Ref<Button> ButtonClick;

    Event<> OnClicked;

    // By its place among the offers, which also tells whether the attack becomes easier, stays or becomes harder.
    void Init(const BossEventConfig& config, int index);

    // What it costs or brings, as the stock is now.
    void Refresh() const { DescText->SetText(DescribeResources()); }

    void SetSelected(bool selected, bool force = false);
    void Confirm() const;

    RECORD(TabBossEventItem, TitleText, DescText, BuffText, Icon, SelectImage, ButtonClick)

private:
    std::string DescribeResources() const;
    std::string DescribeEffect(int index) const;

    const BossEventConfig* _offer = nullptr;
    Ref<UIAnimation> anim;  // May be missing.
    bool isSelected = false;
};
