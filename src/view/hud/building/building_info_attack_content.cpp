#include "view/hud/building/building_info_attack_content.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "sim/building/building_dao.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/towers/tower_weapons.h"
#include "view/render/meshes/ring_effect.h"

namespace {

std::string OneDecimal(float number) { return Miscs::NumberText(number, "F1"); }

}  // namespace

void BuildingInfoAttackContent::InitOrUpdate(const BuildingDao& building) {
    const auto& match = GetScope().Need<MatchView>();
    const BuildingWeaponConfig* launcher = match.Read<TowerWeapons>().GetBuildingWeaponConfig(building);
    const auto& weapons = match.Read<MatchTables>().Of(building.player_id).Get<WeaponConfig>();
    const WeaponConfig* weapon = launcher ? weapons.Find(launcher->weapon_key) : nullptr;
    GetObject().SetActive(weapon);
    for (const auto& [key, item] : _itemDic) item->GetObject().SetActive(false);
    if (!weapon) return;

    constexpr float LeastArea = 2;  // Below that a blast hits hardly more than one.
    const BuffContainer& buffs = building.buffs;
    const bool pierces = weapon->damage_type == DamageType::PATH;
    const float radius = float(weapon->atk_radius_0);
    const int damage = Mathd::CeilToInt((1 + buffs.AttackAddRate()) * weapon->atk_0) + buffs.AttackAddValue();
    Show(pierces ? "dmg_penetrate" : radius >= LeastArea ? "dmg_area" : "dmg", std::to_string(damage));
    if (radius >= LeastArea) Show("atk_radius", OneDecimal(radius));
    Show("atk_rate", OneDecimal(float(launcher->AttackInterval() / (1 + buffs.AttackSpeedAddRate()))) +
                         GetScope().Need<Localization>().GetLocalizedStr("basic_second_abbr"));
    const float range = float(launcher->atk_radius * buffs.AttackDistanceRate());
    Show("atk_distance", OneDecimal(range));
    if (pierces) Show("weapon_distance", OneDecimal(float(weapon->weapon_distance * buffs.WeaponDistanceRate())));
    const Fix flight = Mathd::Max(weapon->hit_fly_distance * buffs.HitFlyDistanceRate(), weapon->hit_fly_height);
    Show("hit_fly", OneDecimal(float(flight)));
    ShowRange(building, range);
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
