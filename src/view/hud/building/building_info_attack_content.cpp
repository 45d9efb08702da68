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

namespace {

std::string OneDecimal(float number) { return Miscs::NumberText(number, "F1"); }

}  // namespace

void BuildingInfoAttackContent::InitOrUpdate(const BuildingDao& building) {
    const auto* launcher = GetScope().Need<MatchView>().Read<TowerWeapons>().GetBuildingWeaponConfig(building);
    ShowFigures(launcher, building.player_id, building.buffs);
    if (launcher) ShowRange(building, float(launcher->atk_radius * building.buffs.AttackDistanceRate()));
}

void BuildingInfoAttackContent::InitOrUpdate(const DefenceTowerDao& kind) {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    ShowFigures(army.GetBuildingWeaponConfig(kind, kind.level), kind.player_id, army.CreateFakeBuffContainer(kind));
}

void BuildingInfoAttackContent::ShowFigures(const BuildingWeaponConfig* launcher, int64_t playerId,
                                            const BuffContainer& buffs) {
    const auto& weapons = GetScope().Need<MatchView>().Read<MatchTables>().Of(playerId).Get<WeaponConfig>();
    const WeaponConfig* weapon = launcher ? weapons.Find(launcher->weapon_key) : nullptr;
    GetObject().SetActive(weapon);
    for (const auto& [key, item] : _itemDic) item->GetObject().SetActive(false);
    if (!weapon) return;

    constexpr float LeastArea = 2;  // Below that a blast hits hardly more than one.
    const bool pierces = weapon->damage_type == DamageType::PATH;
    const float radius = float(weapon->atk_radius_0);
    const int damage = Mathd::CeilToInt((1 + buffs.AttackAddRate()) * weapon->atk_0) + buffs.AttackAddValue();
    Show(pierces ? "dmg_penetrate" : radius >= LeastArea ? "dmg_area" : "dmg", std::to_string(damage));
    if (radius >= LeastArea) Show("atk_radius", OneDecimal(radius));
    Show("atk_rate", OneDecimal(float(launcher->AttackInterval() / (1 + buffs.AttackSpeedAddRate()))) +
                         GetScope().Need<Localization>().GetLocalizedStr("basic_second_abbr"));
    Show("atk_distance", OneDecimal(float(launcher->atk_radius * buffs.AttackDistanceRate())));
    if (pierces) Show("weapon_distance", OneDecimal(float(weapon->weapon_distance * buffs.WeaponDistanceRate())));
    const Fix flight = Mathd::Max(weapon->hit_fly_distance * buffs.HitFlyDistanceRate(), weapon->hit_fly_height);
    Show("hit_fly", OneDecimal(float(flight)));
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
