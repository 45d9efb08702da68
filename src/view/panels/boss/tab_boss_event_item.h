#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

struct BossEventConfig;

// One of a boss's offers.
class TabBossEventItem : public Component {
public:
    Ref<Label> TitleText, DescText, BuffText;
    Ref<Image> Icon, SelectImage;
    Ref<Button> ButtonClick;

    Event<> OnClicked;

    // `index` is the offer's place in the panel. The title, the icon and the described effect depend on it.
    void Init(const BossEventConfig& config, int index);

    // Updates the description, which depends on the player's resources.
    void Refresh() const { DescText->SetText(DescribeResources()); }

    void SetSelected(bool selected, bool force = false);
    void Confirm() const;

    RECORD(TabBossEventItem, TitleText, DescText, BuffText, Icon, SelectImage, ButtonClick)

private:
    std::string DescribeResources() const;
    std::string DescribeEffect(int index) const;

    const BossEventConfig* _offer = nullptr;
    Ref<UIAnimation> anim;  // May be null.
    bool isSelected = false;
};
