/*
 * Translates changes of units into events, screen cues, achievements, tasks and analytics. Changes
 * that matter to the whole match are announced for every player, and the rest is reported only for
 * the local player. The army's records are only read here, so callers must have changed them
 * before they report.
 */
#include "sim/units/soldiers/army_news.h"

#include "sim/core/achievement_events.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/ecs/base/unit_components.h"
#include "sim/map/map_controller.h"

ArmyNews::ArmyNews(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _texts(match.Need<Localization>()),
      _map(match.Need<MapController>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()) {}

void ArmyNews::OnGroupAdded(const SoldierGroupDao& group, const SoldierConfig& soldiers) {
    // Comes before the check for the local player, because the other players' groups matter to the
    // match too.
    Announce<ON_BATTLE_GROUP_MODIFIED>();
    if (!_setup.IsSelf(group.playerId)) return;
    _cues.Show<PLAY_SOLDIER_DUBBING>({soldiers.key, Center()});
    _events.Ask<ON_TRAINING>({"addSoldier", group.Key()});
    Achieve("soldier_use", group.Key());
    AdvanceTask("use_soldier");
}

void ArmyNews::OnGroupUpgraded(const SoldierGroupDao& group, const SoldierConfig& soldiers, bool fromBuff) {
    if (!_setup.IsSelf(group.playerId)) return;
    _cues.Show<PLAY_SOLDIER_DUBBING>({soldiers.key, Center()});
    _events.Ask<ON_TRAINING>({"upgradeSoldier", group.Key()});
    // A last level that came from a buff doesn't advance the task.
    if (group.IsMaxLevel() && !fromBuff) AdvanceTask("soldier_max_level");
}

void ArmyNews::OnTowerAdded(const DefenceTowerDao& tower) {
    Announce<ON_BATTLE_GROUP_MODIFIED>();
    if (!_setup.IsSelf(tower.player_id)) return;
    _events.Ask<ON_UNLOCK_DEFENCE_TOWER>({tower.config->building_key});
    Achieve("soldier_use", tower.config->building_key);
}

void ArmyNews::OnTowerLevelChanged(const DefenceTowerDao& tower) {
    // The argument holds only a view of the key, so it is valid no longer than the tower's row.
    const DefenceTowerLevelChangedArg towers = {tower.config->building_key};
    _events.Ask<ON_DEFENCE_TOWER_LEVEL_CHANGED>(towers);
    _cues.Tell<ON_DEFENCE_TOWER_LEVEL_CHANGED>(towers);
}

void ArmyNews::OnTowerUpgraded(const DefenceTowerDao& tower) {
    PlayVoice(tower);
    if (_setup.IsSelf(tower.player_id)) _events.Ask<ON_TRAINING>({"upgradeDefenseTower", tower.key});
}

void ArmyNews::PlayVoice(const DefenceTowerDao& tower) {
    if (_setup.IsSelf(tower.player_id)) _cues.Show<PLAY_BUILDING_DUBBING>({tower.config->building_key, Center()});
}

void ArmyNews::OnBondTier(std::string_view tag, int64_t playerId, bool isFirst) {
    if (!_setup.IsSelf(playerId)) return;
    const std::string name = Miscs::SetEmphasizeColor(_texts.GetBondTagName(tag));
    // The texts say that the bond's effect is now active, or that it has been upgraded. The
    // coloured name replaces {0}.
    _cues.Show<SHOW_MESSAGE>({isFirst ? "{0}羁绊效果已激活！" : "{0}羁绊效果已升级！", {name}});
}

void ArmyNews::OnInGameBuff(const InGameBuffDao& card) {
    if (!_setup.IsSelf(card.player_id)) return;
    // Achievements use the bare id, analytics a prefix: card 12 is "12" for the first and
    // "buff_12" for the second.
    const std::string id = std::to_string(card.id);
    Achieve("game_buff_use", id);
    _events.Ask<ON_BUFF_TRAINING>({"addBuff", "buff_" + id, card.target});
}

void ArmyNews::OnUnitLimit(int64_t playerId) {
    if (_setup.IsSelf(playerId)) _cues.Tell<SHOW_HINT>({"当前单位数量已达上限"});
}

// The reports concern a whole group or kind of tower, which has no single position, so voices come
// from the middle of the map.
Vector3d ArmyNews::Center() const { return Standing(_map.GetMapCenter()); }

void ArmyNews::Achieve(std::string_view key, std::string_view target) {
    // Lessons don't count towards the account's achievements, and AdvanceTask treats tasks in the
    // same way.
    if (!_setup.lesson.inLesson) _events.Ask<RECORD_ACHIEVEMENT_PROGRESS>({key, target});
}

void ArmyNews::AdvanceTask(std::string_view key) {
    if (!_setup.lesson.inLesson) _events.Ask<RECORD_TASK_PROGRESS>({key});
}
