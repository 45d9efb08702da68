#pragma once

#include <string>
#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct BondTagBuffConfig;

// Shows a bond. A tap opens BondTipsView.
class TabBondItem : public Component {
public:
    Ref<Image> ImageBg, Icon;
    Ref<Label> TextName, TextCount, TextBondCount;
    std::string ActiveColor = "ink", InactiveColor = "ink_soft";  // Colours of the theme.

    // If `changed` is true, `count` includes one unit that the selected card would add to the bond.
    void Init(std::string_view key, int count, bool changed);

    void SetRaycastEnable(bool enabled) const { ImageBg->raycastTarget = enabled; }

    RECORD(TabBondItem, ImageBg, Icon, TextName, TextCount, TextBondCount, ActiveColor, InactiveColor)

private:
    void Created() override;

    std::string _key;
    int _count = 0;
};

// Shows a bond and the effect of one of its tiers.
class BondDescription : public Component {
public:
    Ref<TabBondItem> BondItem;
    Ref<Label> Description;
    std::string ActiveColor = "ink", InactiveColor = "ink_soft";

    void Init(std::string_view key, int count, bool added);

    RECORD(BondDescription, BondItem, Description, ActiveColor, InactiveColor)
};

// Returns a line for each of the tier's buffs.
std::string DescribeBondTier(Scope& scene, const BondTagBuffConfig& tier);
