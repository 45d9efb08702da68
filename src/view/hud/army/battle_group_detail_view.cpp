#include "view/hud/army/battle_group_detail_view.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/template/templates.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/army/group_btn.h"
#include "view/hud/army/own_towers.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"
#include "view/texts/value_texts.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

template <typename Unit>
static void Open(Scope& scene, const Unit& unit) {
    const auto view = scene.Need<UIViewSystem>().ShowUIView<BattleGroupDetailView>("battle_group_detail_view", true);
    if (view) view->Init(unit);
}

void ShowBattleGroupDetailView(Scope& scene, const SoldierGroupDao& group) { Open(scene, group); }
void ShowBattleGroupDetailView(Scope& scene, const DefenceTowerDao& tower) { Open(scene, tower); }

void BattleGroupDetailView::Init(const SoldierGroupDao& group) {
    const auto& match = GetScope().Need<MatchView>();
    const auto& army = match.Read<SoldierModel>();
    auto& pictures = GetScope().Need<PrefabManager>();
    NameText->SetKey("soldier_name_" + group.Key());
    LevelText->SetText(GroupBtn::LevelText(group.level));
    Icon->SetSprite(pictures.GetSoldierIconSprite(group.Key(), group.IsMaxLevel()));
    TeamColorImg->SetSprite(pictures.GetSoldierIconSprite(group.Key() + "_teamcolor", group.IsMaxLevel()));
    ShowTags(army.UnitOf(group));
    KeepCurrent([this, &army, id = group.groupId] {
        const SoldierGroupDao& current = *army.GetSoldierGroupById(id);
        UpdateHpBar(current);
        ShowSoldierCount(current);
    });

    const Configurator& tables = match.Read<MatchTables>().Of(group.playerId);
    const SoldierConfig& soldier = *army.GetSoldierConfig(group, group.level);
    const UnitValues unit = ValuesOf(soldier, 0, tables, group.buffs, CountsFor(match, group));
    ShowAttributes(unit, *tables.Get<WeaponConfig>().At(soldier.weapon_id), group.buffs);
    ShowBuffList(army.GetTargetInGameBuffList(group.Key(), group.playerId), unit.attackBoons);
}

void BattleGroupDetailView::Init(const DefenceTowerDao& tower) {
    const auto& match = GetScope().Need<MatchView>();
    const auto& army = match.Read<SoldierModel>();
    NameText->SetText(GetScope().Need<Localization>().GetBuildingNameByKey(tower.key));
    LevelText->SetText(GroupBtn::LevelText(tower.level));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(tower.key, tower.IsMaxLevel()));
    TeamColorImg->GetObject().SetActive(false);
    KeepCurrent([this, &army, id = tower.id] { UpdateHpBar(*army.GetDefenceTowerById(id)); });
    ShowTags(army.UnitOf(tower));
    InitAttrItem("building_count", std::to_string(tower.MaxChargeCount()));

    const Configurator& tables = match.Read<MatchTables>().Of(tower.player_id);
    const BuildingWeaponConfig& weapon = *army.GetBuildingWeaponConfig(tower, tower.level);
    const BuffContainer buffs = army.CreateFakeBuffContainer(tower);
    const UnitValues unit =
        ValuesOf(weapon, *tower.building, tables, buffs, CountsFor(match, tower.key, tower.player_id));
    ShowAttributes(unit, *tables.Get<WeaponConfig>().Find(weapon.weapon_key), buffs);
    ShowBuffList(army.GetTargetInGameBuffList(tower.key, tower.player_id), unit.attackBoons);
}

void BattleGroupDetailView::KeepCurrent(const std::function<void()>& update) {
    update();
    GetScope().Need<MatchTimers>().StartTimer(*this, GroupBtn::UpdateInterval, update);
}

void BattleGroupDetailView::UpdateHpBar(const SoldierGroupDao& group) {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    int health = 0;
    for (const SoldierDao* soldier : army.GetSoldierListByGroupId(group.groupId)) health += soldier->health;
    const int most = army.GetHealthMax(group);
    ShowHealth(most > 0 ? float(health) / float(most) : 0, Consts::GetTeamSpriteColorByTeamId(group.teamId));
}

void BattleGroupDetailView::UpdateHpBar(const DefenceTowerDao& tower) {
    ShowHealth(HealthOf(OwnTowers(GetScope().Need<MatchView>(), tower)), {});
}

void BattleGroupDetailView::ShowHealth(float ratio, Color teamColor) {
    HpBar->DoFillAmount(ratio, GroupBtn::FillSeconds);
    Icon->SetColor(GroupBtn::TintForHealth(ratio));
    TeamColorImg->SetColor(GroupBtn::Tinted(teamColor, GroupBtn::TintForHealth(ratio)));
}

void BattleGroupDetailView::ShowTags(const FightUnit& unit) {
    const Descriptions descriptions(GetScope());
    std::string names = descriptions.GetBondTagNameWithIcon(unit.tag_1);
    for (const std::string& tag : {unit.tag_2, unit.extraTag}) {
        if (!tag.empty()) names += " / " + descriptions.GetBondTagNameWithIcon(tag);
    }
    TagText->SetText(names);
}

void BattleGroupDetailView::ShowBuffList(const std::vector<const InGameBuffDao*>& buffs, const AttackBoons& boons) {
    std::map<int, Ref<InGameBuffItem>> items;
    for (const InGameBuffDao* buff : buffs) {
        Ref<InGameBuffItem>& item = items[buff->id];
        if (item) {
            item->SetNum(item->Num() + 1);
        } else {
            item = GetScope().Need<Templates>().Instantiate("ingame_buff_item", *BuffContent)->Get<InGameBuffItem>();
            item->Init(*buff, boons);
        }
    }
}

void BattleGroupDetailView::ShowSoldierCount(const SoldierGroupDao& group) {
    const auto& match = GetScope().Need<MatchView>();
    const int own = group.CountAtLevel();
    const int added = match.Read<SoldierGroups>().GetSoldierAddCount(group.playerId, *group.config);
    const size_t living = match.Read<SoldierModel>().GetSoldierListByGroupId(group.groupId).size();
    std::string text = fmt::format("{}/{}", living, std::max(own + added, 1));
    if (added != 0) text += ' ' + Miscs::SetEmphasizeColor(fmt::format("({}{:+})", own, added));
    if (!_soldierCount) _soldierCount = InitAttrItem("soldier_count", text);
    _soldierCount->SetContent(text);
}

void BattleGroupDetailView::ShowAttributes(const UnitValues& unit, const WeaponConfig& weapon,
                                           const BuffContainer& buffs) {
    const auto length = [&](std::string_view key, float value) { InitAttrItem(key, Miscs::NumberText(value)); };
    InitAttrItem("health", HealthText(unit));
    InitAttrItem(AttackKeyOf(unit, unit.area > 1), AttackOf(unit));
    if (unit.area > 1) length("atk_radius", unit.area);
    if (unit.damageType == DamageType::PATH) length("weapon_distance", unit.flight);
    InitAttrItem("crit_rate", Miscs::ToPercentageStringValue(buffs.CritRate() + weapon.crit_rate));
    const Fix critMult = buffs.CritMult() + weapon.crit_mult;
    if (critMult > Fix::Zero) InitAttrItem("crit_mult", Miscs::ToPercentageStringValue(critMult));
    if (unit.interval > 0) {
        InitAttrItem("atk_rate", fmt::format("{:.1f}{}", unit.interval,
                                             GetScope().Need<Localization>().GetLocalizedStr("basic_second_abbr")));
    }
    length("atk_distance", unit.range);
    length("hit_fly", unit.hitFly);

    for (const BuffWeaponAttr attached : unit.attached) {
        if (attached.count > 0)
            InitAttrItem("dmg_attached", Volley(attached.attack, attached.count), AttachedWeaponHolder);
    }
    AttachedWeaponHolder->SetActive(AttachedWeaponHolder->ChildCount() > 0);
}

Ref<PresetCardDetailItem> BattleGroupDetailView::InitAttrItem(std::string_view key, std::string_view content,
                                                              Ref<Object> holder) {
    const Ref<Object> row =
        GetScope().Need<Templates>().Instantiate("attack_attr_item", holder ? *holder : *AttrContent);
    const Ref<PresetCardDetailItem> item = row->Get<PresetCardDetailItem>();
    item->Init(key, content, PresetCardDetailItem::ItemType::Attribute);
    return item;
}

void InGameBuffItem::Init(const InGameBuffDao& buff, const AttackBoons& boons) {
    _buffs = buff.buff_list;
    _boons = boons;
    const Configurator& tables = GetScope().Need<MatchView>().Read<MatchTables>().Of(buff.player_id);
    IconImage->SetSprite(
        GetScope().Need<PrefabManager>().GetGameBuffIconSprite(tables.Get<InGameBuffConfig>().At(buff.id)->icon));
    SetNum(1);
}

void InGameBuffItem::SetNum(int number) {
    _num = number;
    NumText->SetText(std::to_string(number));
}

void InGameBuffItem::OnClick() {
    const auto& active = GetScope().Need<MatchView>().Read<GameBuffController>().GetBuffList();
    BuffDescriptions descriptions(GetScope());
    std::string text;
    for (const int id : _buffs) {
        const auto buff = std::ranges::find(active, id, &GameBuffBase::UniqueId);
        if (buff != active.end()) text += descriptions.GetDescription(*buff, _boons) + '\n';
    }
    if (text.empty()) return;
    text.pop_back();
    ShowTip(RectTransform::Of(GetObject()), text);
}
