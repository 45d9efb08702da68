#pragma once

#include <string>
#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct BondTagBuffConfig;

// A bond of the player's army: how many of his units have the tag, and how many each tier asks for. A tap tells more.
class TabBondItem : public Component {
public:
    Ref<Image> ImageBg, Icon;
    Ref<Label> TextName, TextCount, TextBondCount;
    std::string ActiveColor = "ink", InactiveColor = "ink_soft";  // Of the theme.

    // `changed`: the last of them is the unit that he is about to take.
    void Init(std::string_view key, int count, bool changed);

    void SetRaycastEnable(bool enabled) const { ImageBg->raycastTarget = enabled; }

    RECORD(TabBondItem, ImageBg, Icon, TextName, TextCount, TextBondCount, ActiveColor, InactiveColor)

private:
    void Created() override;

    std::string _key;
    int _count = 0;
};

// A bond with what its present tier does, or its first tier until that is reached.
class BondDescription : public Component {
public:
    Ref<TabBondItem> BondItem;
    Ref<Label> Description;
    std::string ActiveColor = "ink", InactiveColor = "ink_soft";

    void Init(std::string_view key, int count, bool added);

    RECORD(BondDescription, BondItem, Description, ActiveColor, InactiveColor)
};

// A line for each of the tier's buffs.
std::string DescribeBondTier(Scope& scene, const BondTagBuffConfig& tier);
