/*
 * Turns buffs into changes of the army. A player's command to add a card is checked here and
 * becomes a set of buffs in the GameBuffController. Added and removed buffs come back as events,
 * which update the groups' buff containers and the sums for soldier counts and rebirth, and can
 * also add a unit, a level or a tag. The groups, towers and bonds do the actual work; this code
 * chooses which of them to call and in which order.
 */
#include "sim/units/soldiers/army_buffs.h"

#include "engine/base/log.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/commands/commands.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"

ArmyBuffs::ArmyBuffs(Scope& match)
    : _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _model(match.Need<SoldierModel>()),
      _news(match.Need<ArmyNews>()),
      _bonds(match.Need<Bonds>()),
      _groups(match.Need<SoldierGroups>()),
      _towers(match.Need<DefenceTowers>()) {
    // Adds up the saved buffs, but creates no soldiers: the save already contains them.
    for (const GameBuffBase& buff : _buffs.GetBuffList()) AddTerm(buff, 1);

    auto& events = match.Need<EventBus>();
    events.Listen<ON_GAME_BUFF_ADDED>(*this, [this](const GameBuffBase& buff) { OnGameBuffAdded(buff); });
    events.Listen<ON_GAME_BUFF_REMOVED>(*this, [this](const GameBuffBase& buff) { OnGameBuffRemoved(buff); });
    events.Listen<ON_BUFF_UPGRADE_FIGHT_UNIT>(
        *this, [this](const BuffUpgradeFightUnitArg& unit) { UpgradeFightUnit(unit.PlayerId, unit.Target); });
    match.Need<Commands>().Handle<AddHeroBuff>([this](const AddHeroBuff& command) { OnInputAddInGameBuff(command); });
}

void ArmyBuffs::OnInputAddInGameBuff(const AddHeroBuff& command) {
    const Configurator& tables = _tables.Of(command.playerId);
    const InGameBuffConfig* config = tables.Get<InGameBuffConfig>().At(command.id);
    InGameBuffDao card = {command.id, command.playerId, command.target.value_or("")};
    const std::string tag = command.tag.value_or("");
    // An empty target and "all" name no single unit, so there is no unit to look up.
    const bool knowsTarget = card.target.empty() || card.target == "all" || _model.HasUnit(card.target, card.player_id);
    // The check for a missing row has to come first, because HasCardLeft dereferences `config`.
    if (!config || !knowsTarget || !_model.HasCardLeft(*config, card.target, card.player_id) ||
        (!tag.empty() && _bonds.GetBondConfigListByKey(tag).empty())) {
        LogWarning("Player {} has no buff card {} for that unit and tag", command.playerId, command.id);
        return;
    }
    for (const int buffId : config->buff_list) {
        const GameBuffConfig* buff = tables.Get<GameBuffConfig>().At(buffId);
        // One card can mix buffs for units with others. The others get an empty target, so
        // OnGameBuffAdded doesn't apply them to a unit.
        const std::string target = buff && IsForFightUnit(buff->type) ? card.target : "";
        // An id of 0 means that no buff was added, so the card doesn't record it.
        if (const int uniqueId = _buffs.AddBuff(buffId, card.player_id, target, -1, tag))
            card.buff_list.push_back(uniqueId);
    }
    // The card is stored after the loop because this makes a copy, which needs the complete list
    // of buff ids.
    _model.Change().in_game_buff_list.push_back(card);
    _news.OnInGameBuff(card);
}

void ArmyBuffs::OnGameBuffAdded(const GameBuffBase& buff) {
    using enum GameBuffType;
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) group.buffs.OnGameBuffAdded(buff, _timer.CurrentTime());
    // The sum has to include the buff before OnBuffChangeSoldierCount adapts the groups to it.
    AddTerm(buff, 1);
    if (buff.Target.empty()) return;
    if (buff.Type() == ADD_SOLDIER_COUNT) _groups.OnBuffChangeSoldierCount(buff.PlayerId, buff.Target);
    if (buff.Type() == ADD_EXTRA_TAG) _bonds.OnAddExtraBondTag(buff.PlayerId, buff.Target, buff.Tag);
    if (buff.Type() == ADD_FIGHT_UNIT) AddFightUnit(buff.PlayerId, buff.Target);
}

// Takes back the soldier count and the rebirth speed. Units and tags that came from a buff are not
// removed here.
void ArmyBuffs::OnGameBuffRemoved(const GameBuffBase& buff) {
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) group.buffs.OnGameBuffRemoved(buff);
    AddTerm(buff, -1);
    if (buff.Type() == GameBuffType::ADD_SOLDIER_COUNT && !buff.Target.empty())
        _groups.OnBuffChangeSoldierCount(buff.PlayerId, buff.Target);
}

// Adding and removing a buff cancel out: a soldier count of 2 goes in as 2 and comes out as -2.
// The rebirth value has the opposite sign, so 0.2 goes in as -0.2.
void ArmyBuffs::AddTerm(const GameBuffBase& buff, int sign) {
    using enum GameBuffType;
    if (buff.Target.empty()) return;  // An empty target would match the empty tags of groups.
    if (buff.Type() == ADD_SOLDIER_COUNT) _groups.OnAddSoldierCount(buff.PlayerId, buff.Target, sign * buff.Integer(1));
    if (buff.Type() == REBORN_SPEED_UP)
        _groups.OnAddSoldierRebornSpeed(buff.PlayerId, buff.Target, buff.Number(1) * -sign);
}

void ArmyBuffs::AddFightUnit(int64_t playerId, const std::string& key) {
    if (DefenceTowerDao* tower = _model.GetDefenceTowerDaoByKey(key, playerId))
        return _towers.UpgradeDefenceTower(*tower, true);  // The player has this kind already, so it gains a level.
    // The limit is checked only for new units, since the upgrade above takes no extra room.
    if (!_model.HasRoomForUnit(playerId)) return _news.OnUnitLimit(playerId);
    if (const SoldierGroupConfig* group = _tables.Of(playerId).Get<SoldierGroupConfig>().Find(key))
        _groups.AddSoldierGroup(group->id, _model.GenerateGroupNameId(), playerId);
    _towers.AddDefenceTower(key, playerId);
}

void ArmyBuffs::UpgradeFightUnit(int64_t playerId, const std::string& key) {
    for (SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        // Several groups can have the same key, so the loop goes on after a match.
        if (group.playerId == playerId && group.Key() == key) _groups.UpgradeSoldierGroup(group, true);
    }
    if (DefenceTowerDao* tower = _model.GetDefenceTowerDaoByKey(key, playerId))
        _towers.UpgradeDefenceTower(*tower, true);
}
