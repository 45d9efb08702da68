#pragma once

#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// The buildings that work into each other's hands.
class ProductionLinkBuildingsView : public Component {
public:
    Ref<Object> LockTab;  // Shown while the town has not discovered all others.
    Ref<Object> ItemHolder;

    // Those of a row of production_link_config, one of which is being chosen.
    void Init(int productionLinkId, std::string_view triggerBuilding) const;

    RECORD(ProductionLinkBuildingsView, LockTab, ItemHolder)
};

// One of them.
class ProductionLinkBuildingItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Object> LinkContainer;  // That another one follows.
    Ref<Label> NameText;

    // "default" stands for one that is not known yet.
    void Init(std::string_view buildingKey, bool showLinkIcon) const;

    RECORD(ProductionLinkBuildingItem, IconImage, LinkContainer, NameText)
};
