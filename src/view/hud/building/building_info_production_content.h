#pragma once

#include "view/hud/building/resource_items.h"

struct BuildingDao;

// The resources that a building gave when it was finished, what its neighbours add to them, and its daily production.
class BuildingInfoProductionContent : public Component {
public:
    Ref<Object> resHolder;

    void InitOrUpdate(const BuildingDao& building);  // Hidden if the building provides no resources.

    RECORD(BuildingInfoProductionContent, resHolder)

private:
    ResourceItems _items;
};
