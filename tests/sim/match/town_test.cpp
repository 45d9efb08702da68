#include <gmock/gmock.h>

#include <random>

#include "engine/files/folders.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/building/building_worth.h"
#include "sim/match/exploration.h"
#include "sim/match/test_room.h"
#include "sim/script/town_words.h"

// Whole towns with the game's own tables, in which players do random things.

namespace town_test {

Configurator GameTables() {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    tables.Set<EnemyGenerateConfig>({});  // No waves of enemies come.
    return tables;
}

class RandomPlayer {
public:
    explicit RandomPlayer(int seed) : _random(seed) {}

    // Tries a random action. Many of these actions are impossible.
    void Act(Match& match) {
        auto& commands = match.Need<Commands>();
        const auto& buildings = match.Need<BuildingModel>().GetBuildingList();
        const TileIndex building = buildings[Below(int(buildings.size()))]->index;
        switch (Below(12)) {
            case 0:
                return Send(commands, AddBuildingList{.configId = WallId, .indexList = {Tile(match), Tile(match)}});
            case 1:
                return Send(commands, UpgradeBuildingList{.indexList = {building}});
            case 2:
                return Send(commands, RepairBuildingList{.indexList = {building, Tile(match)}});
            case 3:
                if (Below(3) == 0) return Send(commands, RemoveBuildingList{.indexList = {building}});
                return Send(commands, CutInLine{.index = building});
            case 4:
                if (const auto offer = match.Need<Exploration>().GetOffer(Tile(match)); offer && Below(4) == 0)
                    match.Need<Exploration>().Explore(*offer);
                return;
            case 5:
                for (TileIndex tile = Tile(match); match.Need<MapGrid>().IsTileUnlocked(tile); ++tile.x) {
                    if (match.Need<BuildingController>().GetRemovableNrResource(tile))
                        return Send(commands, RemoveNaturalResource{.index = tile});
                }
                return;
            case 6: {
                const bool isHall = match.Need<BuildingModel>().GetBuildingDaoByIndex(building)->IsHeadquarter();
                return Send(commands, HitBuilding{.index = building, .damage = isHall ? 5 : Below(200)});
            }
            default:
                return Send(commands, AddBuilding{.configId = Below(TowerId), .index = Tile(match)});
        }
    }

private:
    static constexpr int WallId = 30, TowerId = 37;

    template <typename Command>
    void Send(Commands& commands, Command command) {
        commands.Send(std::move(command));
    }
    int Below(int end) { return int(_random() % unsigned(end)); }
    TileIndex Tile(const Match& match) {
        return match.Need<MapController>().GetMapCenter() + TileIndex{Below(50) - 25, Below(50) - 25};
    }

    std::mt19937 _random;
};

TEST(Town, IsTheSameOnEveryDevice) {
    TestRoom room(GameMode::Cooperation, 2, GameTables());
    for (const int player : {1, 2}) {
        TownWords::HandleHits(room.Of(player));
        room.Of(player).Start();
    }
    RandomPlayer players[] = {RandomPlayer(1), RandomPlayer(2)};
    for (int tick = 0; tick < 5000; ++tick) {
        for (const int player : {1, 2}) {
            if ((tick + player) % 3 == 0) players[player - 1].Act(room.Of(player));
        }
        room.Run();
        if (tick % 50 == 0) {
            ASSERT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue()) << tick;
        }
    }
    EXPECT_GT(room.Of(1).Need<BuildingModel>().GetBuildingList().size(), 50u);
}

TEST(Town, IsSavedAsItIsLoaded) {
    const auto save = [](Match& match) {
        match.Need<EventBus>().Dispatch<SERIALIZE_MONO_SAVE>();
        return match.Need<RunSave>();
    };
    const Configurator tables = GameTables();
    TestMatch match({.seed = 3}, {}, tables);
    TownWords::HandleHits(match);
    match.Start();
    match.Need<EventBus>().Dispatch<INIT_START_GAME>();
    RandomPlayer player(7);
    for (int time = 0; time < 20; ++time) {
        for (int tick = 0; tick < 37; ++tick) {
            player.Act(match);
            match.Run(1);
        }
        const RunSave saved = save(match);
        TestMatch loaded({}, saved, tables), again({}, saved, tables);
        loaded.Start();
        again.Start();
        const RunSave savedAgain = save(loaded);
        for (size_t file = 0; file < saved.files.size(); ++file)
            EXPECT_EQ(savedAgain.files[file], saved.files[file]) << saved.files[file].name;
        loaded.Run(30);
        again.Run(30);
        ASSERT_EQ(loaded.Hash().FullValue(), again.Hash().FullValue());
    }
    const BuildingModelDao& town = match.Need<BuildingModel>().Data();
    EXPECT_FALSE(town.worker_operation_list.empty());
}

}  // namespace town_test
