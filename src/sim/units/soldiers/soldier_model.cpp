#include "sim/units/soldiers/soldier_model.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/log.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/math/random_helper.h"

namespace {

auto* FirstArmyRecord(auto& records, auto fits) {
    const auto found = std::ranges::find_if(records, fits);
    return found == records.end() ? nullptr : &*found;
}

template <typename Records>
auto AllArmyRecords(const Records& records, auto fits) {
    std::vector<const typename Records::value_type*> all;
    for (const auto& record : records) {
        if (fits(record)) all.push_back(&record);
    }
    return all;
}

}  // namespace

SoldierModel::SoldierModel(Scope& match)
    : ModelBasic(match, "save.json", "soldier_model"),
      _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()) {
    _buffs.CheckSavedUnits(_dao.soldier_list.size());
    int lost = 0;
    for (SoldierGroupDao& group : std::exchange(_dao.soldier_group_list, {})) lost += !Restore(std::move(group));
    for (SoldierDao& soldier : std::exchange(_dao.soldier_list, {})) lost += !Restore(std::move(soldier));
    for (DefenceTowerDao& tower : std::exchange(_dao.defence_tower_List, {})) lost += !Restore(std::move(tower));
    lost += int(std::erase_if(_dao.in_game_buff_list, [this](const InGameBuffDao& card) {
        return !_setup.FindPlayer(card.player_id) || !_tables.Of(card.player_id).Get<InGameBuffConfig>().At(card.id);
    }));
    if (lost > 0) LogWarning("{} saved soldiers, groups, towers or buff cards are left out: their rows are gone", lost);

    match.Need<EventBus>().Listen<GRAB_EXTRA_TAG_BY_KEY>(
        *this, [this](GrabExtraTagByKeyArg& unit) { unit.ExtraTag = GetExtraTagByKey(unit.Key, unit.PlayerId); });
}

const SoldierDao* SoldierModel::GetSoldierById(int soldierId) const {
    const auto found = _soldiers.find(soldierId);
    return found == _soldiers.end() ? nullptr : &found->second;
}

SoldierDao* SoldierModel::GetSoldierById(int soldierId) {
    return const_cast<SoldierDao*>(std::as_const(*this).GetSoldierById(soldierId));
}

std::vector<const SoldierDao*> SoldierModel::GetPlayerSoldierList(int64_t playerId, bool includeDead) const {
    std::vector<const SoldierDao*> list;
    for (const auto& [id, soldier] : _soldiers) {
        if (soldier.player_id == Resolve(playerId) && (includeDead || !soldier.IsDead())) list.push_back(&soldier);
    }
    return list;
}

std::vector<const SoldierDao*> SoldierModel::GetSoldierListByGroupId(int groupId, bool includeDead) const {
    std::vector<const SoldierDao*> list;
    if (const SoldierGroupDao* group = GetSoldierGroupById(groupId)) {
        std::ranges::copy_if(group->soldiers, std::back_inserter(list),
                             [=](const SoldierDao* soldier) { return includeDead || !soldier->IsDead(); });
    }
    return list;
}

std::vector<int> SoldierModel::GetSoldierTypeList() const {
    std::vector<int> ids;
    for (const SoldierGroupDao& group : _groups) {
        if (!group.soldiers.empty()) ids.push_back(group.soldiers.front()->soldier_id);
    }
    return ids;
}

SoldierDao& SoldierModel::AddSoldier(const SoldierConfig& config, SoldierGroupDao& group) {
    const int id = GenerateOneId();
    SoldierDao& soldier = _soldiers[id] = {.player_id = group.playerId,
                                           .soldier_id = id,
                                           .key = config.key,
                                           .health = group.buffs.GetMaxHp(config.health),
                                           .group_id = group.groupId,
                                           .team_id = group.teamId,
                                           .config = &config};
    group.soldiers.push_back(&soldier);
    return soldier;
}

void SoldierModel::RemoveSoldier(const SoldierDao& soldier) {
    std::erase(GetSoldierGroupById(soldier.group_id)->soldiers, &soldier);
    _soldiers.erase(_soldiers.find(soldier.soldier_id));
}

const SoldierGroupDao* SoldierModel::GetSoldierGroupById(int groupId) const {
    return FirstArmyRecord(_groups, [=](const SoldierGroupDao& group) { return group.groupId == groupId; });
}

SoldierGroupDao* SoldierModel::GetSoldierGroupById(int groupId) {
    return const_cast<SoldierGroupDao*>(std::as_const(*this).GetSoldierGroupById(groupId));
}

std::vector<const SoldierGroupDao*> SoldierModel::GetPlayerSoldierGroupList(int64_t playerId) const {
    return AllArmyRecords(_groups, [&](const SoldierGroupDao& group) { return group.playerId == Resolve(playerId); });
}

const SoldierConfig* SoldierModel::GetSoldierConfig(const SoldierGroupDao& group, int level) const {
    if (level < 0 || level >= group.LevelCount()) return nullptr;
    return _tables.Of(group.playerId).Get<SoldierConfig>().Find(KeyAtLevel(group.Key(), level));
}

int SoldierModel::GetHealthMax(const SoldierGroupDao& group) const {
    return int(group.soldiers.size()) * group.buffs.GetMaxHp(GetSoldierConfig(group, group.level)->health);
}

int SoldierModel::GetSoldierTotalHealth() const {
    int total = 0;
    for (const SoldierGroupDao* group : GetPlayerSoldierGroupList()) total += GetHealthMax(*group);
    return total;
}

int SoldierModel::GenerateGroupNameId() const {
    const auto& names = _tables.Of(LocalPlayer).Get<LeaderNameConfig>().Rows();
    auto choice = AllArmyRecords(names, [this](const LeaderNameConfig& name) {
        return std::ranges::count(_dao.used_name_id_list, name.id) == 0;
    });
    if (choice.empty()) choice = AllArmyRecords(names, [](const LeaderNameConfig&) { return true; });
    if (choice.empty()) return 0;
    const int seed = RandomHelper::Next(_setup.seed) ^ int(_groups.size());
    return choice[size_t(RandomHelper::RandomInt(0, int(choice.size()), seed))]->id;
}

const LeaderNameConfig* SoldierModel::GetSoldierLeaderNameConfigById(int nameId) const {
    return _tables.Of(LocalPlayer).Get<LeaderNameConfig>().At(nameId);
}

SoldierGroupDao& SoldierModel::AddSoldierGroupByConfig(const SoldierGroupConfig& config, int nameId, int64_t playerId) {
    _groups.push_back({.groupId = _groups.empty() ? 0 : _groups.back().groupId + 1,
                       .playerId = playerId,
                       .nameId = nameId,
                       .teamId = int(GetPlayerSoldierGroupList(playerId).size()),
                       .config_id = config.id,
                       .rebornStartTime = _timer.CurrentTime(),
                       .config = &config});
    _dao.used_name_id_list.push_back(nameId);
    SoldierGroupDao& group = _groups.back();
    group.buffs = MakeBuffContainer(UnitOf(group));
    return group;
}

std::vector<const DefenceTowerDao*> SoldierModel::GetPlayerDefenceTowerDaoList(int64_t playerId) const {
    return AllArmyRecords(_towers, [&](const DefenceTowerDao& tower) { return tower.player_id == Resolve(playerId); });
}

const DefenceTowerDao* SoldierModel::GetDefenceTowerDaoByKey(std::string_view key, int64_t playerId) const {
    return FirstArmyRecord(_towers, [&](const DefenceTowerDao& tower) {
        return tower.player_id == Resolve(playerId) && tower.key == key;
    });
}

DefenceTowerDao* SoldierModel::GetDefenceTowerDaoByKey(std::string_view key, int64_t playerId) {
    return const_cast<DefenceTowerDao*>(std::as_const(*this).GetDefenceTowerDaoByKey(key, playerId));
}

const DefenceTowerDao* SoldierModel::GetDefenceTowerById(int id) const {
    return FirstArmyRecord(_towers, [=](const DefenceTowerDao& tower) { return tower.id == id; });
}

const BuildingWeaponConfig* SoldierModel::GetBuildingWeaponConfig(const DefenceTowerDao& tower, int level) const {
    return _tables.Of(tower.player_id).Get<BuildingWeaponConfig>().Find(KeyAtLevel(tower.key, level));
}

BuffContainer SoldierModel::CreateFakeBuffContainer(const DefenceTowerDao& tower) const {
    return MakeBuffContainer(UnitOf(tower));
}

DefenceTowerDao* SoldierModel::AddDefenceTower(std::string_view key, int64_t playerId) {
    const int id = _towers.empty() ? DefenceTowerDao::FirstId : _towers.back().id + 1;
    if (!Restore(DefenceTowerDao{.id = id, .player_id = playerId, .key = std::string(key)})) return nullptr;
    DefenceTowerDao& tower = _towers.back();
    tower.chargeCount = tower.MaxChargeCount();
    tower.chargeStartTime = _timer.CurrentTime();
    return &tower;
}

bool SoldierModel::HasUnit(std::string_view key, int64_t playerId) const {
    return GetDefenceTowerDaoByKey(key, playerId) ||
           std::ranges::count(GetPlayerSoldierGroupList(playerId), key, &SoldierGroupDao::Key) > 0;
}

int SoldierModel::CountGroupsAndTowers(int64_t playerId) const {
    return int(GetPlayerSoldierGroupList(playerId).size() + GetPlayerDefenceTowerDaoList(playerId).size());
}

int SoldierModel::GetMaxFightUnitCount() const {
    const Parameters& parameters = _tables.Of(LocalPlayer).GetParameters();
    return _setup.mode == GameMode::Cooperation ? parameters.ONLINE_MAX_FIGHT_UNIT_COUNT
                                                : parameters.MAX_FIGHT_UNIT_COUNT;
}

FightUnit SoldierModel::UnitOf(const SoldierGroupDao& group) const {
    return {group.playerId, group.Key(), group.config->tag_1, group.config->tag_2,
            std::string(GetExtraTagByKey(group.Key(), group.playerId))};
}

FightUnit SoldierModel::UnitOf(const DefenceTowerDao& tower) const {
    return {tower.player_id, tower.key, tower.config->tag_1, tower.config->tag_2,
            std::string(GetExtraTagByKey(tower.key, tower.player_id))};
}

BuffContainer SoldierModel::MakeBuffContainer(FightUnit unit) const {
    return BuffContainer(std::move(unit), _buffs.GetBuffList(), _timer.CurrentTime());
}

std::string_view SoldierModel::GetExtraTagByKey(std::string_view key, int64_t playerId) const {
    const ExtraBondTagDao* found = FirstArmyRecord(_dao.extra_bond_tag_list, [&](const ExtraBondTagDao& extra) {
        return extra.player_id == Resolve(playerId) && extra.target == key;
    });
    return found ? std::string_view(found->extra_tag) : std::string_view();
}

std::vector<const InGameBuffDao*> SoldierModel::GetTargetInGameBuffList(std::string_view key, int64_t playerId) const {
    return AllArmyRecords(_dao.in_game_buff_list,
                          [&](const InGameBuffDao& card) { return card.IsBuffForTarget(key, Resolve(playerId)); });
}

bool SoldierModel::HasCardLeft(const InGameBuffConfig& card, std::string_view target, int64_t playerId) const {
    int taken = 0, takenForTarget = 0;
    for (const InGameBuffDao& other : _dao.in_game_buff_list) {
        if (other.id != card.id || other.player_id != Resolve(playerId)) continue;
        ++taken;
        takenForTarget += other.target == target;
    }
    const auto isBelow = [](int count, int limit) { return limit < 0 || count < limit; };
    return isBelow(taken, card.global_max_count) && isBelow(takenForTarget, card.target_max_count);
}

void SoldierModel::RecordDamage(std::string_view key, int64_t damage) {
    auto& records = _dao.damage_record_list;
    DamageRecordDao* record = FirstArmyRecord(records, [&](const DamageRecordDao& known) { return known.key == key; });
    if (!record) record = &records.emplace_back(DamageRecordDao{std::string(key)});
    record->total_damage += damage;
}

int SoldierModel::PeekFromDowngradeGroupList() const {
    return _dao.downgraded_soldier_group_id_list.empty() ? -1 : _dao.downgraded_soldier_group_id_list.front();
}

void SoldierModel::PopFromDowngradeGroupList() {
    std::vector<int>& downgraded = _dao.downgraded_soldier_group_id_list;
    if (!downgraded.empty()) downgraded.erase(downgraded.begin());
}

const SoldierUpgradeLevelConfig* SoldierModel::GetCurrentSoldierUpgradeLevelConfig() const {
    const auto& rows = _tables.Of(LocalPlayer).Get<SoldierUpgradeLevelConfig>().Rows();
    return rows.empty() ? nullptr : &rows[std::min(size_t(_dao.currentLevel), rows.size() - 1)];
}

bool SoldierModel::Restore(SoldierGroupDao group) {
    if (!_setup.FindPlayer(group.playerId) || GetSoldierGroupById(group.groupId)) return false;
    group.config = _tables.Of(group.playerId).Get<SoldierGroupConfig>().At(group.config_id);
    if (!group.config) return false;
    group.level = std::min(group.level, group.LevelCount() - 1);
    if (!GetSoldierConfig(group, group.level)) return false;
    group.buffs = MakeBuffContainer(UnitOf(group));
    _groups.push_back(std::move(group));
    return true;
}

bool SoldierModel::Restore(SoldierDao soldier) {
    const int id = soldier.soldier_id;
    SoldierGroupDao* group = GetSoldierGroupById(soldier.group_id);
    if (!group || soldier.player_id != group->playerId || _soldiers.contains(id) || id >= _dao.accu) return false;
    soldier.config = _tables.Of(soldier.player_id).Get<SoldierConfig>().Find(soldier.key);
    if (!soldier.config) return false;
    group->soldiers.push_back(&(_soldiers[id] = std::move(soldier)));
    return true;
}

bool SoldierModel::Restore(DefenceTowerDao tower) {
    if (!_setup.FindPlayer(tower.player_id) || GetDefenceTowerDaoByKey(tower.key, tower.player_id)) return false;
    tower.config = _tables.Of(tower.player_id).Get<DefenceTowerConfig>().Find(tower.key);
    tower.building = _tables.Of(tower.player_id).Get<BuildingConfig>().Find(tower.key);
    if (!tower.config || !tower.building) return false;
    tower.level = std::max(0, std::min(tower.level, tower.config->MaxLevel() - 1));
    _towers.push_back(std::move(tower));
    return true;
}

// Writes the army at every save, because it changes in every tick.
void SoldierModel::OnSyncSave() {
    for (const auto& [id, soldier] : _soldiers) _dao.soldier_list.push_back(soldier);
    _dao.soldier_group_list.assign(_groups.begin(), _groups.end());
    _dao.defence_tower_List.assign(_towers.begin(), _towers.end());
    MarkDirtyData();
    ModelBasic::OnSyncSave();
    _dao.soldier_list.clear();
    _dao.soldier_group_list.clear();
    _dao.defence_tower_List.clear();
}

void SoldierModel::AddToHash(StateHash& hash) const {
    hash.Shared("accu", _dao.accu);
    hash.Shared("soldier_list", _soldiers);
    hash.Shared("soldier_group_list", _groups);
    hash.Shared("defence_tower_List", _towers);
    hash.Shared("downgraded_soldier_group_id_list", _dao.downgraded_soldier_group_id_list);
    hash.Shared("extra_bond_tag_list", _dao.extra_bond_tag_list);
    hash.Shared("in_game_buff_list", _dao.in_game_buff_list);
    hash.Shared("damage_record_list", _dao.damage_record_list);
    hash.Own("currentLevel", _dao.currentLevel);
    hash.Own("sequence", _dao.sequence);
    hash.Own("currentEconomyBuffId", _dao.currentEconomyBuffId);
}
