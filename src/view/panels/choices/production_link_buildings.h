#pragma once

#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// The buildings of a production link.
class ProductionLinkBuildingsView : public Component {
public:
    Ref<Object> LockTab;  // Shown if a building of the link is still unknown.
    Ref<Object> ItemHolder;

    // Shows the production link with this id. `triggerBuilding` counts as a known building.
    void Init(int productionLinkId, std::string_view triggerBuilding) const;

    RECORD(ProductionLinkBuildingsView, LockTab, ItemHolder)
};

class ProductionLinkBuildingItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Object> LinkContainer;  // Shown if another building follows.
    Ref<Label> NameText;

    // "default" stands for a building that the town has not discovered.
    void Init(std::string_view buildingKey, bool showLinkIcon) const;

    RECORD(ProductionLinkBuildingItem, IconImage, LinkContainer, NameText)
};
