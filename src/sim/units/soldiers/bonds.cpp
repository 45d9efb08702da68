#include "sim/units/soldiers/bonds.h"

#include <algorithm>
#include <iterator>

#include "sim/building/building_health_controller.h"
#include "sim/building/building_model.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/soldier_model.h"

Bonds::Bonds(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _entities(match.Need<SoldierBehaviourSystem>()),
      _buildings(match.Need<BuildingModel>()),
      _buildingHealth(match.Need<BuildingHealthController>()),
      _model(match.Need<SoldierModel>()),
      _news(match.Need<ArmyNews>()) {
    for (const LocalPlayerInfo& player : _setup.players) _countsByPlayer[player.PlayerId];

    // Only counts the tags. The buffs that they grant are restored with all other buffs.
    for (const SoldierGroupDao& group : _model.GetSoldierGroupList()) Recount(_model.UnitOf(group));
    for (const DefenceTowerDao& tower : _model.GetDefenceTowerList()) Recount(_model.UnitOf(tower));
    for (const ExtraBondTagDao& extra : _model.Data().extra_bond_tag_list) Count(extra.extra_tag, extra.player_id);
}

void Bonds::Recount(const FightUnit& unit) {
    Count(unit.tag_1, unit.playerId);
    Count(unit.tag_2, unit.playerId);
}

int Bonds::Count(std::string_view tag, int64_t playerId) {
    return tag.empty() ? 0 : ++_countsByPlayer[playerId][std::string(tag)];
}

std::vector<const BondTagBuffConfig*> Bonds::GetBondConfigListByKey(std::string_view tag) const {
    std::vector<const BondTagBuffConfig*> tiers;
    for (const BondTagBuffConfig& tier : _tables.Of(LocalPlayer).Get<BondTagBuffConfig>()) {
        if (tier.tag == tag) tiers.push_back(&tier);
    }
    return tiers;
}

const BondTagBuffConfig* Bonds::TierAt(std::string_view tag, int count) const {
    const BondTagBuffConfig* reached = nullptr;
    for (const BondTagBuffConfig* tier : GetBondConfigListByKey(tag)) {
        if (tier->count <= count) reached = tier;
    }
    return reached;
}

int Bonds::GetSameBondTagCount(std::string_view tag, int64_t playerId) const {
    const CountByTag& counts = CountsOf(playerId);
    const auto count = counts.find(tag);
    return count == counts.end() ? 0 : count->second;
}

int Bonds::GetSameTagCount(const SoldierGroupDao& group) const {
    return GetSameTagCount(group.playerId, group.Key(), group.config->tag_1, group.config->tag_2);
}

int Bonds::GetSameTagCount(const DefenceTowerDao& tower) const {
    return GetSameTagCount(tower.player_id, tower.key, tower.config->tag_1, tower.config->tag_2);
}

int Bonds::GetSameTagCount(int64_t playerId, std::string_view key, std::string_view tag1, std::string_view tag2) const {
    return std::max({GetSameBondTagCount(tag1, playerId), GetSameBondTagCount(tag2, playerId),
                     GetSameBondTagCount(_model.GetExtraTagByKey(key, playerId), playerId)});
}

BuffContainer Bonds::BuffsOfNewUnit(const FightUnit& unit, const std::vector<int>& ownBuffs) const {
    std::vector<int> ending, beginning = ownBuffs;
    const CountByTag& counts = CountsOf(unit.playerId);
    for (const std::string& tag : {unit.tag_1, unit.tag_2}) {
        const auto known = counts.find(tag);
        const int count = known == counts.end() ? 0 : known->second;
        const BondTagBuffConfig *before = TierAt(tag, count), *after = TierAt(tag, count + 1);
        if (before == after) continue;
        if (before) std::ranges::copy(before->buffs, std::back_inserter(ending));
        std::ranges::copy(after->buffs, std::back_inserter(beginning));
    }
    return _buffs.PreviewBuffs(unit, ending, beginning);
}

void Bonds::OnAddNewBondTag(std::string_view tag, int64_t playerId) {
    if (tag.empty()) return;
    const int count = Count(tag, playerId);
    const BondTagBuffConfig *before = TierAt(tag, count - 1), *after = TierAt(tag, count);
    if (before == after) return;
    const std::vector<int> ending = before ? before->buffs : std::vector<int>();
    _buffs.OnChangeBuffs(ending, after->buffs, playerId);
    _news.OnBondTier(tag, playerId, ending.empty());
}

void Bonds::OnAddExtraBondTag(int64_t playerId, const std::string& target, const std::string& tag) {
    if (tag.empty() || !_model.GetExtraTagByKey(target, playerId).empty()) return;
    const ExtraBondTagDao extra = {playerId, target, tag};
    _model.Change().extra_bond_tag_list.push_back(extra);
    HandOutBuffsOfTag(extra);
    OnAddNewBondTag(tag, playerId);
}

void Bonds::HandOutBuffsOfTag(const ExtraBondTagDao& extra) {
    std::vector<GameBuffBase> ofTag;
    std::ranges::copy_if(_buffs.GetBuffList(), std::back_inserter(ofTag),
                         [&](const GameBuffBase& buff) { return buff.Target == extra.extra_tag; });
    for (const auto& tower : _buildings.GetBuildingList()) {
        if (_buildings.CaretakerOf(tower->player_id) != extra.player_id || tower->config->key != extra.target) continue;
        tower->buffs.SetExtraTag(extra.extra_tag);
        for (const GameBuffBase& buff : ofTag) _buildingHealth.AddOneBuff(*tower, buff);
    }
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        if (group.playerId != extra.player_id || group.Key() != extra.target) continue;
        group.buffs.SetExtraTag(extra.extra_tag);
        for (const GameBuffBase& buff : ofTag) group.buffs.OnGameBuffAdded(buff, _timer.CurrentTime());
        for (const SoldierDao* soldier : group.soldiers) {
            _entities.SetSoldierExtraTag(soldier->soldier_id, extra.extra_tag);
            _entities.AddSoldierBuffList(soldier->soldier_id, ofTag);
        }
    }
}
