#include "sim/units/soldiers/soldier_groups.h"

#include <algorithm>
#include <array>
#include <span>
#include <string_view>
#include <vector>

#include "sim/building/resource_model.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/math/random_helper.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/soldiers/soldier_placement.h"

namespace {

std::array<std::string_view, 4> KeysThatMeanGroup(const SoldierGroupConfig& group) {
    return {"all", group.tag_1, group.tag_2, group.soldier_key_prefix};
}

template <typename Term>
Term AddTermsOfGroup(Term sum, const auto& termsByPlayer, int64_t playerId, const SoldierGroupConfig& group) {
    const auto terms = termsByPlayer.find(playerId);
    if (terms == termsByPlayer.end()) return sum;
    for (const std::string_view key : KeysThatMeanGroup(group)) {
        if (const auto term = terms->second.find(key); term != terms->second.end()) sum += term->second;
    }
    return sum;
}

// Where the soldier was last, or zero if he has just joined. In a rush, this is the place to which he returns.
Vector3d LastPlaceOf(const SoldierDao& soldier) {
    return soldier.position == SoldierDao::NotReported ? Vector3d() : Standing(soldier.position);
}

}  // namespace

SoldierGroups::SoldierGroups(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _entities(match.Need<SoldierBehaviourSystem>()),
      _stock(match.Need<ResourceModel>()),
      _model(match.Need<SoldierModel>()),
      _news(match.Need<ArmyNews>()),
      _bonds(match.Need<Bonds>()),
      _placement(match.Need<SoldierPlacement>()) {}

SoldierGroupDao* SoldierGroups::AddSoldierGroup(int configId, int nameId, int64_t playerId) {
    const SoldierGroupConfig* config = _tables.Of(playerId).Get<SoldierGroupConfig>().At(configId);
    const SoldierConfig* soldiers =
        config ? _model.GetSoldierConfig({.playerId = playerId, .config = config}, 0) : nullptr;
    if (!soldiers) return nullptr;

    SoldierGroupDao& group = _model.AddSoldierGroupByConfig(*config, nameId, playerId);
    _bonds.OnAddNewBondTag(config->tag_1, playerId);
    _bonds.OnAddNewBondTag(config->tag_2, playerId);
    _buffs.OnChangeBuffs({}, soldiers->buffs, playerId);
    FillUp(group, config->soldier_count_list.front());  // The new buffs may have added soldiers already.
    _placement.InitSetPositionsForSoldierGroup(group);
    _news.OnGroupAdded(group, *soldiers);
    return &group;
}

void SoldierGroups::UpgradeSoldierGroup(SoldierGroupDao& group, bool fromBuff) {
    if (!ChangeSoldierGroupToLevel(group, group.level + 1)) return;
    if (group.IsMaxLevel() && !fromBuff && _setup.IsSelf(group.playerId))
        _stock.OnMakeResourceModification({{_tables.Of(LocalPlayer).GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY, -1}});
    _news.OnGroupUpgraded(group, *_model.GetSoldierConfig(group, group.level), fromBuff);
}

bool SoldierGroups::ChangeSoldierGroupToLevel(SoldierGroupDao& group, int level) {
    const SoldierConfig* config = _model.GetSoldierConfig(group, level);
    if (!config) return false;
    const int beyondLevel = int(group.soldiers.size()) - group.CountAtLevel();
    SetLevel(group, level);
    for (SoldierDao* soldier : group.soldiers) {
        if (soldier->IsDead()) continue;
        soldier->config = config;
        soldier->key = config->key;
        soldier->health = group.buffs.GetMaxHp(config->health);
        _entities.ConvertSoldierToConfig(soldier->soldier_id, *config, true);
    }
    FillUp(group, group.CountAtLevel() + beyondLevel);
    _news.OnGroupLevelChanged();
    return true;
}

void SoldierGroups::DowngradeSoldierGroup(SoldierGroupDao& group) {
    if (!_model.GetSoldierConfig(group, group.level - 1)) return;
    SetLevel(group, group.level - 1);
    _model.Change().downgraded_soldier_group_id_list.push_back(group.groupId);
}

void SoldierGroups::SetLevel(SoldierGroupDao& group, int level) {
    const SoldierConfig& before = *_model.GetSoldierConfig(group, group.level);
    group.level = level;
    _buffs.OnChangeBuffs(before.buffs, _model.GetSoldierConfig(group, level)->buffs, group.playerId);
}

void SoldierGroups::OnAddSoldierCount(int64_t playerId, const std::string& key, int count) {
    _soldierCountAddByPlayer[playerId][key] += count;
}

int SoldierGroups::GetSoldierAddCount(int64_t playerId, const SoldierGroupConfig& group) const {
    return AddTermsOfGroup(0, _soldierCountAddByPlayer, playerId, group);
}

void SoldierGroups::OnBuffChangeSoldierCount(int64_t playerId, const std::string& key) {
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        if (group.playerId != playerId || std::ranges::count(KeysThatMeanGroup(*group.config), key) == 0) continue;
        const int size = std::max(1, group.CountAtLevel() + GetSoldierAddCount(playerId, *group.config));
        FillUp(group, size);
        ThinOut(group, size);
    }
}

void SoldierGroups::FillUp(SoldierGroupDao& group, int size) {
    const SoldierConfig& config = *_model.GetSoldierConfig(group, group.level);
    const size_t before = group.soldiers.size();
    while (std::ssize(group.soldiers) < size) Spawn(_model.AddSoldier(config, group));
    _placement.CheckIfShouldSetSoldierTarget(group, std::span(group.soldiers).subspan(before));
}

// Removes soldiers until the group has no more than `size`.
void SoldierGroups::ThinOut(SoldierGroupDao& group, int size) {
    const auto isTooLarge = [&] { return std::ssize(group.soldiers) > size; };
    for (size_t place = size_t(size); place-- > 0 && isTooLarge();) {
        if (group.soldiers[place]->IsDead()) _model.RemoveSoldier(*group.soldiers[place]);
    }
    while (isTooLarge()) {
        _entities.SetSoldierDeadById(group.soldiers.back()->soldier_id);
        _model.RemoveSoldier(*group.soldiers.back());
    }
}

// The first buff for a key also adds 1 to the speed. This 1 stays when the buff ends. The balance depends on it.
void SoldierGroups::OnAddSoldierRebornSpeed(int64_t playerId, const std::string& key, Fix speed) {
    _soldierRebornSpeedByPlayer[playerId].try_emplace(key, Fix::One).first->second += speed;
}

Fix SoldierGroups::GetSoldierRebornSpeed(int64_t playerId, const SoldierGroupConfig& group) const {
    return AddTermsOfGroup(Fix::One, _soldierRebornSpeedByPlayer, playerId, group);
}

void SoldierGroups::SpawnSavedSoldiers() {
    for (const SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        for (const SoldierDao* soldier : group.soldiers) {
            if (!soldier->IsDead()) Spawn(*soldier, LastPlaceOf(*soldier));
        }
    }
}

void SoldierGroups::OnSoldierDead(int soldierId, Vector3d position) {
    SoldierDao* soldier = _model.GetSoldierById(soldierId);
    if (!soldier) return;
    soldier->health = 0;
    soldier->dead_time = _timer.CurrentTime();
    const SoldierGroupDao& group = *_model.GetSoldierGroupById(soldier->group_id);
    const Fix chance = group.buffs.RebornRate();
    const int seed = int(_timer.CurrentTime()) * 100 + int(position.x) + int(position.z);
    if (chance > Fix::Zero && RandomHelper::RandomFix01(seed) <= chance)
        Recover(*soldier, group, LastPlaceOf(*soldier));
}

void SoldierGroups::UpdateSoldierReborn(Fix now) {
    const Fix rebornTime = _tables.Of(LocalPlayer).GetParameters().SOLDIER_REBORN_TIME;
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        const auto dead = std::ranges::find_if(group.soldiers, &SoldierDao::IsDead);
        if (dead != group.soldiers.end()) {
            if (group.rebornStartTime + rebornTime / GetSoldierRebornSpeed(group.playerId, *group.config) > now)
                continue;
            Recover(**dead, group);
            _placement.CheckIfShouldSetSoldierTarget(group, {dead, 1});
        }
        group.rebornStartTime = now;
    }
}

void SoldierGroups::Recover(SoldierDao& soldier, const SoldierGroupDao& group, Vector3d position) {
    soldier.health = group.buffs.GetMaxHp(soldier.config->health);
    soldier.dead_time = 0;
    Spawn(soldier, position);
}

void SoldierGroups::Spawn(const SoldierDao& soldier, Vector3d position) {
    _entities.SpawnSoldier({.soldierId = soldier.soldier_id,
                            .playerId = soldier.player_id,
                            .key = soldier.key,
                            .health = soldier.health,
                            .target = soldier.target,
                            .forceMoveToTarget = soldier.forceMoveToTarget,
                            .extraTag = _model.GetExtraTagByKey(soldier.config->GroupKey(), soldier.player_id)},
                           position);
}

void SoldierGroups::AddToHash(StateHash& hash) const {
    hash.Shared("soldierCountAddByPlayer", _soldierCountAddByPlayer);
    hash.Shared("soldierRebornSpeedByPlayer", _soldierRebornSpeedByPlayer);
}
