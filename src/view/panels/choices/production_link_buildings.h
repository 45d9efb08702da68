#pragma once

#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// The buildings of a production link: they work together.
class ProductionLinkBuildingsView : public Component {
public:
    Ref<Object> LockTab;  // Shown while the town has not discovered all others.
    Ref<Object> ItemHolder;

    // The buildings of a row of production_link_config. The player is choosing `triggerBuilding`.
    void Init(int productionLinkId, std::string_view triggerBuilding) const;

    RECORD(ProductionLinkBuildingsView, LockTab, ItemHolder)
};

// One building of a production link.
class ProductionLinkBuildingItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Object> LinkContainer;  // Shown when another building follows.
    Ref<Label> NameText;

    // "default" is a building that the town does not know yet.
    void Init(std::string_view buildingKey, bool showLinkIcon) const;

    RECORD(ProductionLinkBuildingItem, IconImage, LinkContainer, NameText)
};
