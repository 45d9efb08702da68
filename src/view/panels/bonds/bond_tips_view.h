#pragma once

#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

struct BondTagBuffConfig;

// Everything about a bond: the player's units that have its tag, and its tiers.
class BondTipsView : public UIViewBase {
public:
    Ref<Object> Content, SoldierContent;
    Ref<Label> BondTagText;

    void Init(std::string_view key, int count);

    RECORD_OF_BASE(BondTipsView, UIViewBase, Content, SoldierContent, BondTagText)
};

class BondTipsItem : public Component {
public:
    std::string ActiveColor = "ink", InactiveColor = "ink_soft";
    Ref<Label> CountText, DescriptionText;

    void Init(const BondTagBuffConfig& tier, int currentCount);

    RECORD(BondTipsItem, ActiveColor, InactiveColor, CountText, DescriptionText)
};
