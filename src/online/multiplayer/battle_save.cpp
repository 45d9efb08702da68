/*
 * Opens and deletes the stored commands of a battle. Both functions get their folder from
 * BattleFolder, so they refer to the same place.
 */
#include "online/multiplayer/battle_save.h"

#include <filesystem>

#include "engine/files/folders.h"
#include "sim/commands/battle_history.h"
#include "sim/core/consts.h"
#include "sim/core/data_paths.h"
#include "sim/match/match.h"

namespace {

std::filesystem::path BattleFolder(const Scope& app) {
    return DataPaths(app.Need<Folders>().persistent).GetBattleModeSavePath();
}

}  // namespace

void OpenBattleHistory(Match& match) {
    if (match.Need<MatchSetup>().IsBattleMode())
        match.Need<BattleHistory>().Open(BattleFolder(match) / Consts::BattleModeSaveFile);
}

// remove_all accepts a missing folder, so this also works if no battle was stored.
void DeleteBattleHistory(const Scope& app) { std::filesystem::remove_all(BattleFolder(app)); }
