#pragma once

#include "engine/draw/batch_list.h"
#include "sim/building/building_controller.h"
#include "view/test_game.h"

// How many of a model are drawn, wherever they stand.
inline size_t CountShown(TestMatchScene& game, const std::string& model) {
    DrawList list;
    game.Scene().Need<EventBus>().Dispatch<ON_DRAW>(list);
    constexpr float Everywhere = 2000;
    const Mesh& mesh = game.app.Need<Models>().Get(model).parts.back().mesh;
    size_t count = 0;
    for (const Pass pass : {Pass::Opaque, Pass::Transparent}) {
        BatchList batches;
        batches.Build(list, pass, Matrix4::Orthographic(Everywhere, Everywhere, -Everywhere, Everywhere));
        for (const Batch& batch : batches.Batches()) count += batch.mesh == &mesh ? batch.count : 0;
    }
    return count;
}

// A match scene in which the test builds the town, and sees what stands there.
class TestTownScene : public TestMatchScene {
public:
    TestTownScene() : TestMatchScene({.setup = {.seed = 1}}) {
        match.Need<GameTimer>().SetFreeze(false);
        life.Recover(*buildings.GetHeadquarter(0));
        buildings.Change().MaxWorkerCount = 9;
    }

    // So many tiles from the headquarters.
    BuildingDao& Add(std::string_view key, TileIndex offset, bool finished = true) {
        const BuildingConfig* config = match.Need<MatchTables>().Of(0).Get<BuildingConfig>().Find(key);
        return life.Add(*config, 0, buildings.GetHeadquarter(0)->index + offset, finished);
    }

    void Seconds(double seconds) {
        for (double time = 0; time < seconds; time += FrameTime) Frame();
    }

    size_t Count(const std::string& model) { return CountShown(*this, model); }

    const Match& match = Scene().Need<Match>();
    BuildingModel& buildings = match.Need<BuildingModel>();
    BuildingController& controller = match.Need<BuildingController>();
    BuildingLife& life = match.Need<BuildingLife>();
};
