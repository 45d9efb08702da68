#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/object/object.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

class BuffContainer;
struct BuildingConfig;
struct BuildingDao;
struct BuildingWeaponConfig;
struct DefenceTowerDao;

// Lists a building's attack values, such as its damage and range.
class BuildingInfoAttackContent : public Component {
public:
    Ref<Object> itemHolder;

    void InitOrUpdate(const BuildingDao& building);  // Hidden for a building without a weapon.
    void InitOrUpdate(const DefenceTowerDao& kind);  // For a tower that is not built yet.

    RECORD(BuildingInfoAttackContent, itemHolder)

private:
    void Destroyed() override;
    void ShowFigures(const BuildingWeaponConfig* launcher, const BuildingConfig& tower, int64_t playerId,
                     const BuffContainer& buffs);
    void Show(const std::string& attribute, std::string_view amount);
    void ShowRange(const BuildingDao& building, float radius);

    std::map<std::string, Ref<PresetCardDetailItem>> _itemDic;
    Ref<Object> _ringEffect;
};
