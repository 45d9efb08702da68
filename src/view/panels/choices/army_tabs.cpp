#include "view/panels/choices/army_tabs.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"
#include "view/texts/soldier_descriptions.h"
#include "view/texts/unit_attributes.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

namespace {

// Callers must also check that the buff changes none of the unit's displayed values.
bool IsSeenInFightOnly(GameBuffType type) {
    using enum GameBuffType;
    constexpr GameBuffType Others[] = {CRIT_RATE,     CRIT_MULT,           ADD_WEAPON_COUNT,   ADD_SOLDIER_COUNT,
                                       ADD_EXTRA_TAG, ADD_BUFF_EVERY_WAVE, LEVEL_UP_EVERY_WAVE};
    return IsForFightUnit(type) && std::ranges::count(Others, type) == 0;
}

// Null for a tower, and for a group that the player does not have.
const SoldierGroupDao* FindGroup(const SoldierModel& army, std::string_view key) {
    const std::vector<const SoldierGroupDao*> groups = army.GetPlayerSoldierGroupList();
    const auto group = std::ranges::find(groups, key, &SoldierGroupDao::Key);
    return group == groups.end() ? nullptr : *group;
}

// Whether a bond of `bondCount` units is too large for the buff.
bool IsIdleAt(int bondCount, const GameBuffConfig& buff) {
    using enum GameBuffType;
    return (buff.type == ATK_RATE_IF_TAG_LESS_EQUAL || buff.type == CRIT_RATE_IF_TAG_LESS_EQUAL) &&
           bondCount > buff.Integer(2);
}

// A bond is a set of units with the same tag. Returns the size of the unit's largest bond after one more unit gets
// these tags. `count` is the size before. With `joins`, the unit itself gets the tags.
int CountAfter(const Bonds& bonds, const LevelUpTabBase::BondTags& tags, const FightUnit& unit, bool joins, int count) {
    for (const std::string& tag : {tags.tag_1, tags.tag_2}) {
        if (unit.HaveBondTag(tag) || (joins && !tag.empty()))
            count = std::max(count, bonds.GetSameBondTagCount(tag, unit.playerId) + 1);
    }
    return count;
}

// Some boons only work while few units share a tag. Returns a line for each of them that would stop working if one more
// unit had these tags. `joining` is the key of that unit if the player already has it.
std::string DescribeEndingBoons(Scope& scene, const LevelUpTabBase::BondTags& tags, std::string_view joining = "") {
    const auto& match = scene.Need<MatchView>();
    const auto& army = match.Read<SoldierModel>();
    const auto& bonds = match.Read<Bonds>();
    const Configurator& tables = match.Read<MatchTables>().Of(LocalPlayer);
    const auto& texts = scene.Need<Localization>();
    std::string lines;
    const auto describe = [&](const auto& member, const std::string& name) {
        const FightUnit unit = army.UnitOf(member);
        const int count = bonds.GetSameTagCount(member);
        const int nextCount = CountAfter(bonds, tags, unit, unit.key == joining, count);
        const auto ends = [&](int id) {
            const GameBuffConfig* buff = tables.Get<GameBuffConfig>().At(id);
            return buff && !IsIdleAt(count, *buff) && IsIdleAt(nextCount, *buff);
        };
        for (const InGameBuffDao* taken : army.GetTargetInGameBuffList(unit.key)) {
            const InGameBuffConfig* boon = tables.Get<InGameBuffConfig>().At(taken->id);
            if (!boon || std::ranges::none_of(boon->buff_list, ends)) continue;
            const std::string line =
                texts.GetLocalizedStr("boon_ends_by_bond", {texts.GetLocalizedStr(boon->name_key), name});
            lines += Miscs::SetDecreasedColor(line) + '\n';
        }
    };
    for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList())
        describe(*group, texts.GetSoldierNameBykey(group->Key()));
    for (const DefenceTowerDao* tower : army.GetPlayerDefenceTowerDaoList())
        describe(*tower, texts.GetBuildingNameByKey(tower->key));
    return lines;
}

// Puts a line break before each attribute.
std::string ListOf(const AttributeTexts& attributes, const Localization& texts) {
    std::string list;
    for (const auto* lines : {&attributes.own, &attributes.ofAttachedWeapons}) {
        for (const auto& [key, text] : *lines)
            list += fmt::format("\n{} {}", texts.GetLocalizedStr(fmt::format("attr_name_{}", key)), text);
    }
    return list;
}

}  // namespace

void LevelUpTabUnit::ShowSoldiers(const std::string& prefix, int level, int levelCount) {
    _key = prefix;
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetSoldierIconSprite(prefix, level >= levelCount));
    TitleText->SetKey("soldier_name_" + prefix);
    LevelText->SetText(Descriptions::GetLevelStarsByLevel(level, levelCount));
}

void LevelUpTabUnit::ShowTower(const std::string& key, int level, int levelCount) {
    _key = key;
    const auto& texts = GetScope().Need<Localization>();
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(key, level >= levelCount));
    TitleText->SetKey("building_name_" + key);
    LevelText->SetText(Descriptions::GetLevelStarsByLevel(level, levelCount));
    _selectDescription = texts.GetBuildingIntroByKey(key);
}

void LevelUpTabUnit::ShowTags(BondTags tags) {
    const Descriptions descriptions(GetScope());
    _tags = std::move(tags);
    TagText->SetText(descriptions.GetBondTagNameWithIcon(_tags.tag_1) + "  " +
                     descriptions.GetBondTagNameWithIcon(_tags.tag_2));
    if (_tags.IsAddBond) _endingBoons = DescribeEndingBoons(GetScope(), _tags);
}

void LevelUpTabUnit::ShowAttributes(const AttributeTexts& attributes) {
    const auto show = [this](const std::vector<AttributeText>& lines, Object& holder) {
        for (const auto& [key, text] : lines) {
            Object& line = *GetScope().Need<Templates>().Instantiate(attributeItem, holder);
            line.Get<PresetCardDetailItem>()->Init(key, text, PresetCardDetailItem::ItemType::Attribute);
        }
    };
    show(attributes.own, *AttrItemHolder);
    show(attributes.ofAttachedWeapons, *AttachedWeaponHolder);
    AttachedWeaponHolder->SetActive(!attributes.ofAttachedWeapons.empty());
}

// If the card takes a unit to its last level, shows the extra price beside the stars.
void LevelUpTabUnit::ShowPriceOfLastLevel(const LevelUpSelection& selection) {
    if (!GetMatch().LevelUps().ReachesLastLevel(selection)) return;
    const Parameters& parameters = GetMatch().Read<MatchTables>().Of(LocalPlayer).GetParameters();
    LevelText->SetText(LevelText->Text() + "  " + Miscs::ToSpriteName(parameters.LEVEL_UP_FINAL_RESOURCE_KEY) +
                       Miscs::SetDecreasedColor("-1"));
}

void LevelUpTabAddSoldierGroup::OnInit(const LevelUpSelection& selection) {
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    const int id = std::get<LevelUpSelectionInfoAddNewSoldierGroupDao>(selection).configId;
    const SoldierGroupConfig& group = *tables.Get<SoldierGroupConfig>().At(id);
    const std::string& prefix = group.soldier_key_prefix;
    const SoldierConfig& soldier = *tables.Get<SoldierConfig>().Find(KeyAtLevel(prefix, 0));

    ShowSoldiers(prefix, 1, int(group.soldier_count_list.size()));
    ShowTags({group.tag_1, group.tag_2, true});
    const FightUnit unit = {GetMatch().Read<MatchSetup>().localPlayerId, prefix, group.tag_1, group.tag_2, ""};
    const BuffContainer buffs = GetMatch().Read<Bonds>().BuffsOfNewUnit(unit, soldier.buffs);
    ShowAttributes(DescribeUnit(ValuesOf(soldier, group.soldier_count_list.front(), tables, buffs)));
    _selectDescription = SoldierDescriptions(GetScope(), tables, buffs).GetSoldierDescription(soldier, prefix);
}

void LevelUpTabUpgradeSoldierGroup::OnInit(const LevelUpSelection& selection) {
    const auto& army = GetMatch().Read<SoldierModel>();
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    const int id = std::get<LevelUpSelectionInfoUpgradeMilitaryDao>(selection).soldier_group_id;
    const SoldierGroupDao& group = *army.GetSoldierGroupById(id);
    // A boon may have taken the group to its last level since the card was offered.
    const int next = std::min(group.level + 1, group.LevelCount() - 1);
    const SoldierConfig& soldier = *army.GetSoldierConfig(group, group.level);
    const SoldierConfig& nextSoldier = *army.GetSoldierConfig(group, next);
    const int count = int(group.soldiers.size());
    const int nextCount = count + group.config->soldier_count_list[size_t(next)] - group.CountAtLevel();
    const BuffContainer nextBuffs =
        GetMatch().Read<GameBuffController>().PreviewBuffs(army.UnitOf(group), soldier.buffs, nextSoldier.buffs);

    ShowSoldiers(group.Key(), next + 1, group.LevelCount());
    ShowTags({group.config->tag_1, group.config->tag_2});
    const UnitCounts counts = CountsFor(GetMatch(), group);
    ShowAttributes(DescribeUpgrade(ValuesOf(soldier, count, tables, group.buffs, counts),
                                   ValuesOf(nextSoldier, nextCount, tables, nextBuffs, counts)));
    ShowPriceOfLastLevel(selection);
    _selectDescription = SoldierDescriptions(GetScope(), tables, nextBuffs, counts)
                             .GetSoldierUpgradeDescription(nextSoldier, group.Key());
}

void LevelUpTabAddDefenceTower::OnInit(const LevelUpSelection& selection) {
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    const std::string& key = std::get<LevelUpSelectionInfoAddDefenceTowerDao>(selection).buildingKey;
    const DefenceTowerConfig& tower = *tables.Get<DefenceTowerConfig>().Find(key);

    ShowTower(key, 1, tower.MaxLevel());
    ShowTags({tower.tag_1, tower.tag_2, true});
    const FightUnit unit = {GetMatch().Read<MatchSetup>().localPlayerId, key, tower.tag_1, tower.tag_2, ""};
    const BuildingWeaponConfig& weapon = *tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(key, 0));
    ShowAttributes(DescribeUnit(ValuesOf(weapon, *tables.Get<BuildingConfig>().Find(key), tables,
                                         GetMatch().Read<Bonds>().BuffsOfNewUnit(unit, weapon.buffs))));
}

void LevelUpTabUpgradeDefenceTower::OnInit(const LevelUpSelection& selection) {
    const auto& army = GetMatch().Read<SoldierModel>();
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    const std::string& key = std::get<LevelUpSelectionInfoUpgradeDefenceTowerDao>(selection).buildingKey;
    const DefenceTowerDao& tower = *army.GetDefenceTowerDaoByKey(key);
    const int next = std::min(tower.level + 1, tower.config->MaxLevel() - 1);  // As for soldiers.
    const BuildingWeaponConfig& weapon = *army.GetBuildingWeaponConfig(tower, tower.level);
    const BuildingWeaponConfig& nextWeapon = *army.GetBuildingWeaponConfig(tower, next);
    const BuffContainer nextBuffs =
        GetMatch().Read<GameBuffController>().PreviewBuffs(army.UnitOf(tower), weapon.buffs, nextWeapon.buffs);

    ShowTower(key, next + 1, tower.config->MaxLevel());
    ShowTags({tower.config->tag_1, tower.config->tag_2});
    const UnitCounts counts = CountsFor(GetMatch(), key, tower.player_id);
    const BuffContainer buffs = army.CreateFakeBuffContainer(tower);
    ShowAttributes(DescribeUpgrade(ValuesOf(weapon, *tower.building, tables, buffs, counts),
                                   ValuesOf(nextWeapon, *tower.building, tables, nextBuffs, counts)));
    ShowPriceOfLastLevel(selection);
}

void LevelUpTabAddHeroBuff::OnInit(const LevelUpSelection& selection) {
    const auto& choice = std::get<LevelUpSelectionInfoAddInGameBuffDao>(selection);
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    const InGameBuffConfig* card = tables.Get<InGameBuffConfig>().At(choice.id);
    if (!card) return;
    const BuffDescriptions descriptions(GetScope(), tables);
    const UnitValues next = ValuesWith(card->buff_list, choice.target);
    const AttributeTexts gains = DescribeUpgrade(ValuesWith({}, choice.target), next);

    _quality = int(card->quality);
    bool isSeenInFightOnly = true;
    for (const int id : card->buff_list) {
        const GameBuffConfig* buff = tables.Get<GameBuffConfig>().At(id);
        if (!buff) continue;
        if (buff->type == GameBuffType::ADD_EXTRA_TAG) _extraTag = choice.extraTag;
        if (!_description.empty()) _description += '\n';
        _description += descriptions.GetGameBuffDescriptionByConfig(*buff, {.FightUnit = choice.target,
                                                                            .ExtraTag = choice.extraTag,
                                                                            .HasFigures = !gains.own.empty(),
                                                                            .Attack = next.attackBoons});
        const std::string whyIdle = WhyIdle(choice.target, *buff);
        if (!whyIdle.empty()) _description += '\n' + Miscs::SetDecreasedColor(whyIdle);
        isSeenInFightOnly &= whyIdle.empty() && IsSeenInFightOnly(buff->type);
    }
    const auto& texts = GetScope().Need<Localization>();
    _gains = ListOf(gains, texts);
    if (_gains.empty() && isSeenInFightOnly) _gains = '\n' + texts.GetLocalizedStr("boon_seen_in_fight");
    _endingBoons = DescribeEndingBoons(GetScope(), GetBondTag(), choice.target);
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetGameBuffIconSprite(card->icon));
    TitleText->SetKey(card->name_key);
    DescriptionText->SetText(_description);
}

// Returns no values for a unit that the player does not have.
UnitValues LevelUpTabAddHeroBuff::ValuesWith(const std::vector<int>& buffs, const std::string& unit) const {
    const auto& army = GetMatch().Read<SoldierModel>();
    const auto& controller = GetMatch().Read<GameBuffController>();
    const Configurator& tables = GetMatch().Read<MatchTables>().Of(LocalPlayer);
    if (const SoldierGroupDao* group = FindGroup(army, unit)) {
        return ValuesOf(*army.GetSoldierConfig(*group, group->level), 0, tables,
                        controller.PreviewBuffs(army.UnitOf(*group), {}, buffs, unit), CountsFor(GetMatch(), *group));
    }
    const DefenceTowerDao* tower = army.GetDefenceTowerDaoByKey(unit);
    if (!tower) return {};
    return ValuesOf(*army.GetBuildingWeaponConfig(*tower, tower->level), *tower->building, tables,
                    controller.PreviewBuffs(army.UnitOf(*tower), {}, buffs, unit),
                    CountsFor(GetMatch(), unit, tower->player_id));
}

// Tells why the buff would not help the unit now. Returns "" if there is no known reason.
std::string LevelUpTabAddHeroBuff::WhyIdle(const std::string& unit, const GameBuffConfig& buff) const {
    using enum GameBuffType;
    const auto& army = GetMatch().Read<SoldierModel>();
    const auto& bonds = GetMatch().Read<Bonds>();
    const auto& texts = GetScope().Need<Localization>();
    const SoldierGroupDao* soldiers = FindGroup(army, unit);
    const DefenceTowerDao* tower = soldiers ? nullptr : army.GetDefenceTowerDaoByKey(unit);
    if (!soldiers && !tower) return "";
    const int count = soldiers ? bonds.GetSameTagCount(*soldiers) : bonds.GetSameTagCount(*tower);
    if (IsIdleAt(count, buff)) return texts.GetLocalizedStr("boon_idle_bond", {std::to_string(count)});
    if (buff.type == REDUCE_DAMAGE_RATE) {
        const auto reductionWith = [&](const std::vector<int>& further) {
            const FightUnit helped = soldiers ? army.UnitOf(*soldiers) : army.UnitOf(*tower);
            return GetMatch().Read<GameBuffController>().PreviewBuffs(helped, {}, further, unit).ReduceDamageRate();
        };
        if (reductionWith({buff.id}) == reductionWith({})) return texts.GetLocalizedStr("boon_idle_most_armour");
    }
    if (buff.type == LEVEL_UP_EVERY_WAVE && (soldiers ? soldiers->IsMaxLevel() : tower->IsMaxLevel()))
        return texts.GetLocalizedStr("boon_idle_last_level");
    return "";
}
