#pragma once

#include "view/hud/building/resource_items.h"

struct BuildingDao;

// The resources that a building holds, and makes in a day, one item each.
class BuildingInfoProductionContent : public Component {
public:
    Ref<Object> resHolder;

    void InitOrUpdate(const BuildingDao& building);  // Hidden if the building holds and makes no resources.

    RECORD(BuildingInfoProductionContent, resHolder)

private:
    ResourceItems _items;
};
