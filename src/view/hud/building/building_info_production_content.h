#pragma once

#include "view/hud/building/resource_items.h"

struct BuildingDao;

// What a building holds and makes in a day: an item for each resource.
class BuildingInfoProductionContent : public Component {
public:
    Ref<Object> resHolder;

    void InitOrUpdate(const BuildingDao& building);  // Hidden when there is nothing.

    RECORD(BuildingInfoProductionContent, resHolder)

private:
    ResourceItems _items;
};
