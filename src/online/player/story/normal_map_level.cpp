/*
 * Chooses the map, generator and leader buffs of a new match, notes the start in the player's
 * remote data and hands the result to the loading manager. A preset list supplies the maps for the
 * first wins, and later maps are drawn at random. The player's counters change after the choice
 * has succeeded, so a missing map leaves them as they were.
 */
#include "online/player/story/normal_map_level.h"

#include <fmt/format.h>

#include "engine/random/seeded_random.h"
#include "online/loading/loading_manager.h"
#include "online/loading/match_transit.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/math/random_helper.h"

namespace {

template <typename Item>
Item DrawOneOf(const std::vector<Item>& items, SeededRandom& random) {
    // The list must not be empty. Both callers check that first.
    return items[size_t(RandomHelper::Range(random, 0, int(items.size())))];
}

const MapConfig* DrawFreeMap(const Configurator& tables, int difficulty, SeededRandom& random) {
    const std::vector<const MapConfig*> maps = GetFreeMaps(tables, difficulty);
    return maps.empty() ? nullptr : DrawOneOf(maps, random);
}

}  // namespace

void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel) {
    using Key = UserRemoteDataUtils::Key;
    auto& loading = player.Need<LoadingManager>();
    if (player.Need<MatchTransit>().isUnderWay) return;
    auto& remote = player.Need<UserRemoteDataUtils>();
    const auto& tables = player.Need<Configurator>();

    const std::vector<int>& firstMaps = tables.GetParameters().WEAK_GUIDE_GAMES;
    const int wins = remote.GetInt(Key::GAME_WIN_COUNT);
    // With three preset maps, 0 to 2 wins pick that entry of the list, and 3 wins lead to a random
    // draw.
    const bool isPreset = size_t(wins) < firstMaps.size();
    // A preset map needs the seed too, because its generator and buffs are drawn from it. The
    // draws share one sequence, so changing their order changes the match that a seed gives.
    SeededRandom random(loading.KeepFreeMapSeed(difficulty, difficultyLevel));
    const MapConfig* map =
        isPreset ? tables.Get<MapConfig>().At(firstMaps[size_t(wins)]) : DrawFreeMap(tables, difficulty, random);
    if (!map || map->generators.empty()) throw AbsentError(fmt::format("a map for difficulty {}", difficulty));
    const int generator = DrawOneOf(map->generators, random);
    const auto* unlocked = player.Find<DifficultyManager>();
    const int highestDifficulty = unlocked ? unlocked->GetCurrentMaxDifficulty() : difficulty;
    const std::vector<int> buffs = RandomLeaderBuffList(
        tables, map->environment, [&] { return random.Next(); }, highestDifficulty);

    remote.SetInt(Key::GAME_COUNT, remote.GetInt(Key::GAME_COUNT) + 1);
    if (isPreset) remote.SetInt(Key::LAST_ENTERED_PRESET_LEVEL, wins);
    loading.SetSceneGameData({
        .MapId = map->id,
        .Difficulty = difficulty,
        .DifficultyLevel = difficultyLevel,
        .GeneratorIndex = generator,
        .RandomBuffList = buffs,
    });
    loading.LoadGameScene(GameSavePathType::Normal, LoadSceneArg{buffs});
}
