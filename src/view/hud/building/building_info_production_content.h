#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/object/object.h"
#include "sim/core/resource_pair.h"
#include "view/hud/building/building_resource_item.h"

struct BuildingDao;

// What a building holds and makes in a day: an item for each resource.
class BuildingInfoProductionContent : public Component {
public:
    Ref<Object> resHolder;

    void InitOrUpdate(const BuildingDao& building);  // Hidden when there is nothing.

    RECORD(BuildingInfoProductionContent, resHolder)

private:
    void Show(const ResourceKeyPair& resource, bool isPerDay);

    std::map<std::pair<std::string, bool>, Ref<BuildingResourceItem>> _resourceItemDic;
};
