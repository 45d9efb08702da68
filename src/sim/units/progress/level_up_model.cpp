/*
 * Keeps the local player's progress and open offers in a saved record, and the totals that players
 * report in a map outside it. Changes go through Change(), which marks the save as dirty, and
 * level and experience are set together in SetLevelAndExp. The cost of a level comes from the
 * level table and the player's current buffs. A new offer is stored first and then written to the
 * save, and it stays open until it is used.
 */
#include "sim/units/progress/level_up_model.h"

#include <algorithm>
#include <utility>

#include "sim/buffs/game_buff_controller.h"
#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/core/state_hash.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/units/progress/progress_events.h"

LevelUpModel::LevelUpModel(Scope& match)
    : ModelBasic(match, "save.json", "level_up_model"),
      _setup(match.Need<MatchSetup>()),
      _levels(match.Need<MatchTables>().Of(LocalPlayer).Get<LevelConfig>().Rows()),
      _buffs(match.Need<GameBuffController>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()) {
    constexpr int HighestLevel = 10'000;  // Beyond it, adding up all levels takes too long.
    if (_dao.currentLevel < 0 || _dao.currentLevel > HighestLevel) throw JsonError("the player's level is damaged");
    if (!_dao.lab_level_up_content) return;
    // A saved offer can name a lab item that the tables don't have. Such choices are removed here,
    // so the offer may end up with fewer choices or none.
    std::erase_if(_dao.lab_level_up_content->selections,
                  [&discoveries = match.Need<MatchTables>().Of(LocalPlayer).Get<LabItemConfig>()](const auto& choice) {
                      const auto* discovery = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&choice);
                      return discovery && !discoveries.At(discovery->lab_item_id);
                  });
}

const LevelConfig* LevelUpModel::GetLevelConfig(int level) const {
    // With 10 rows, level 12 uses row 9. A negative level uses row 0.
    return _levels.empty() ? nullptr : &_levels[size_t(std::clamp(level, 0, int(_levels.size()) - 1))];
}

int LevelUpModel::NeedExp(int level) const {
    const LevelConfig* config = GetLevelConfig(level);
    // Subtracts Epsilon, because a buff of 20 % gives slightly more than 0.8, and rounding up would add a point.
    return config ? config->NeedExp(_buffs.GetGlobalBuffData().LevelUpExpRate() - Fix::Epsilon) : 0;
}

void LevelUpModel::AddExp(Fix exp) { SetLevelAndExp(CurrentLevel(), CurrentExp() + exp); }

// Both arguments are computed before anything is set, so the cost is that of the old level. With
// 120 points at a cost of 100, the player keeps 20 for the next level.
void LevelUpModel::OnUpgrade() { SetLevelAndExp(CurrentLevel() + 1, CurrentExp() - NeedExp(CurrentLevel())); }

void LevelUpModel::GuideAddOneLevel() { SetLevelAndExp(CurrentLevel() + 1, 0); }

void LevelUpModel::SetLevelAndExp(int level, Fix exp) {
    Change().currentLevel = level;
    // A loss can't lower the level. With 10 points, a loss of 25 leaves 0, and the other 15 are
    // forgotten.
    Change().currentExp = Mathd::Max(exp, Fix::Zero);
    _cues.Tell<ON_EXP_CHANGE>();
}

Fix LevelUpModel::GetDamagedExpRatio() const {
    // The check avoids a division by zero while no building has given experience. With 40 of 200
    // points in ruins the ratio is 0.2.
    return _dao.totalBuildingExp > Fix::Zero ? _dao.damagedBuildingExp / _dao.totalBuildingExp : Fix::Zero;
}

Fix LevelUpModel::CalculateTotalExp() const {
    Fix total = CurrentExp();
    // At level 2, with costs of 50 and 80 and 30 points in hand, the total is 160. Past levels are
    // priced with the buffs of today, so a change of buffs changes the total too.
    for (int level = 0; level < CurrentLevel(); ++level) total += NeedExp(level);
    return total;
}

std::optional<Fix> LevelUpModel::GetKnownTotalExp(int64_t playerId) const {
    const Fix* total = _totalExpByPlayer.Find(playerId);
    return total ? std::optional(*total) : std::nullopt;
}

std::vector<GameEndExpScore> LevelUpModel::GetPlayerExpList() const {
    // Without a remote server no totals are sent, so the map can't be used. With one, players who
    // have not reported yet are missing from the list.
    if (!_setup.IsRemoteServer()) return {{_setup.localPlayerId, float(CalculateTotalExp())}};
    std::vector<GameEndExpScore> scores;
    for (const auto& [playerId, total] : _totalExpByPlayer) scores.push_back({playerId, float(total)});
    return scores;
}

bool LevelUpModel::IsTaskFinished(int id) const {
    return std::ranges::find(_dao.taskFinishedList, id) != _dao.taskFinishedList.end();
}

void LevelUpModel::OnCurrentTaskFinished() { Change().taskFinishedList.push_back(std::exchange(_dao.currentTask, -1)); }

const LevelUpContentDao* LevelUpModel::GetLabLevelUpContent() const {
    return _dao.lab_level_up_content ? &*_dao.lab_level_up_content : nullptr;
}

void LevelUpModel::AddLabUpgradeContent(LevelUpContentDao content) {
    Change().lab_level_up_content = std::move(content);
    _events.Dispatch<ASYNC_WRITE_SAVE>();
}

const LevelUpContentDao* LevelUpModel::GetSoldierLevelUpContent() const {
    return _dao.soldier_level_up_content ? &*_dao.soldier_level_up_content : nullptr;
}

void LevelUpModel::AddSoldierUpgradeContent(LevelUpContentDao content) {
    Change().soldier_level_up_content = std::move(content);
    _events.Dispatch<ASYNC_WRITE_SAVE>();
}

void LevelUpModel::PayForTrainSoldier() {
    if (!_dao.soldier_level_up_content) return;
    // The mark is part of the saved offer, and ChooseSoldierSelection refuses a choice without it.
    Change().soldier_level_up_content->paid = true;
    _cues.Tell<ON_TRAIN_SOLDIER_PAID>();
}

// The hash covers the saved form of the offers, so that form is updated first.
void LevelUpModel::AddToHash(StateHash& hash) const {
    for (const LevelUpContentDao* content : {GetLabLevelUpContent(), GetSoldierLevelUpContent()}) {
        // `selections` itself is not in the record, so without this call the hash would cover an
        // outdated list.
        if (content) content->OnBeforeSerialize();
    }
    hash.Own(_dao);
    hash.Shared("totalExpByPlayer", _totalExpByPlayer);
}
