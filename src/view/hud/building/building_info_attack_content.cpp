#include "view/hud/building/building_info_attack_content.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "sim/building/building_dao.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/towers/tower_weapons.h"
#include "view/render/meshes/ring_effect.h"
#include "view/texts/unit_attributes.h"

namespace {

std::string OneDecimal(float number) { return Miscs::NumberText(number, "F1"); }

}  // namespace

void BuildingInfoAttackContent::InitOrUpdate(const BuildingDao& building) {
    const auto* launcher = GetScope().Need<MatchView>().Read<TowerWeapons>().GetBuildingWeaponConfig(building);
    ShowFigures(launcher, *building.config, building.player_id, building.buffs);
    if (launcher) ShowRange(building, float(launcher->atk_radius * building.buffs.AttackDistanceRate()));
}

void BuildingInfoAttackContent::InitOrUpdate(const DefenceTowerDao& kind) {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    ShowFigures(army.GetBuildingWeaponConfig(kind, kind.level), *kind.building, kind.player_id,
                army.CreateFakeBuffContainer(kind));
}

void BuildingInfoAttackContent::ShowFigures(const BuildingWeaponConfig* launcher, const BuildingConfig& tower,
                                            int64_t playerId, const BuffContainer& buffs) {
    const Configurator& tables = GetScope().Need<MatchView>().Read<MatchTables>().Of(playerId);
    const WeaponConfig* shot = launcher ? tables.Get<WeaponConfig>().Find(launcher->weapon_key) : nullptr;
    GetObject().SetActive(shot);
    for (const auto& [key, item] : _itemDic) item->GetObject().SetActive(false);
    if (!shot) return;

    const UnitValues values =
        ValuesOf(*launcher, tower, tables, buffs, CountsFor(GetScope().Need<MatchView>(), tower.key, playerId));
    const bool hitsArea = shot->atk_radius_0 >= 2;
    Show(std::string(AttackKeyOf(values, hitsArea)), AttackOf(values));
    if (hitsArea) Show("atk_radius", OneDecimal(values.area));
    if (values.interval > 0)
        Show("atk_rate",
             OneDecimal(values.interval) + GetScope().Need<Localization>().GetLocalizedStr("basic_second_abbr"));
    Show("atk_distance", OneDecimal(values.range));
    if (values.damageType == DamageType::PATH) Show("weapon_distance", OneDecimal(values.flight));
    Show("hit_fly", OneDecimal(values.hitFly));
}

void BuildingInfoAttackContent::Show(const std::string& attribute, std::string_view amount) {
    Ref<PresetCardDetailItem>& item = _itemDic[attribute];
    if (item) {
        item->SetContent(amount);
    } else {
        item = GetScope().Need<Templates>().Instantiate("attack_attr_item", *itemHolder)->Get<PresetCardDetailItem>();
        item->Init(attribute, amount, PresetCardDetailItem::ItemType::Attribute);
    }
    item->GetObject().SetActive(true);
}

void BuildingInfoAttackContent::ShowRange(const BuildingDao& building, float radius) {
    if (!_ringEffect) {
        Object& scene = GetScope().Need<Scenes>().Root();
        _ringEffect = GetScope().Need<Templates>().Instantiate("ring_effect", scene);
        _ringEffect->SetPosition(building.GetBuildingPos().ToVector3());
    }
    _ringEffect->Get<RingEffect>()->SetRadius(radius);
}

void BuildingInfoAttackContent::Destroyed() {
    if (_ringEffect) _ringEffect->Destroy();
}
