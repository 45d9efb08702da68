#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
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

    void SetSelected(bool selected, bool force = false);
    void Confirm() const;

    RECORD(TabBossEventItem, TitleText, DescText, BuffText, Icon, SelectImage, ButtonClick)

private:
    void Updated() override;
    std::string DescribeResources() const;
    std::string DescribeEffect(int index) const;

    const BossEventConfig* _offer = nullptr;
    std::vector<ResourcePair> _stockShown;  // With others the match goes on behind the panel.
    Ref<UIAnimation> anim;                  // May be missing.
    bool isSelected = false;
};
