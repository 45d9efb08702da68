#pragma once

#include "engine/draw/batch_list.h"
#include "engine/model/animation_library.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_life.h"
#include "sim/building/building_worth.h"
#include "view/test_game.h"

// Calls visit(batch) for all opaque and transparent batches.
inline void ForEachBatch(TestMatchScene& game, const std::function<void(const Batch&)>& visit) {
    DrawList list;
    game.Scene().Need<EventBus>().Dispatch<ON_DRAW>(list);
    constexpr float Everywhere = 2000;
    for (const Pass pass : {Pass::Opaque, Pass::Transparent}) {
        BatchList batches;
        batches.Build(list, pass, Matrix4::Orthographic(Everywhere, Everywhere, -Everywhere, Everywhere));
        std::ranges::for_each(batches.Batches(), visit);
    }
}

inline size_t CountShown(TestMatchScene& game, const std::string& model) {
    std::vector<const Mesh*> meshes = {&game.app.Need<Models>().Get(model).parts.back().mesh};
    auto& library = game.app.Need<VA_AnimationLibrary>();
    if (const int book = library.FindBook(model); book >= 0) {
        for (size_t level = 0; level < library.Books()[book].shapes.size(); ++level)
            meshes.push_back(&library.ShapeOf(book, int(level)).mesh);
    }
    size_t count = 0;
    ForEachBatch(game, [&](const Batch& batch) { count += std::ranges::count(meshes, batch.mesh) * batch.count; });
    return count;
}

class TestTownScene : public TestMatchScene {
public:
    explicit TestTownScene(MatchSetup setup = {.seed = 1}) : TestMatchScene({.setup = std::move(setup)}) {
        match.Need<GameTimer>().SetTimeFreeze(false);
        life.Recover(*buildings.GetHeadquarter(Everybody));
        buildings.Change().MaxWorkerCount = 9;
    }

    // The offset from the headquarters is in tiles.
    BuildingDao& Add(std::string_view key, TileIndex offset, bool finished = true, int64_t playerId = 0) {
        const BuildingConfig* config = match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
        return life.Add(*config, playerId, buildings.GetHeadquarter(Everybody)->index + offset, finished);
    }

    void Seconds(double seconds) {
        for (double time = 0; time < seconds; time += FrameTime) Frame();
    }

    size_t Count(const std::string& model) { return CountShown(*this, model); }

    Match& match = GetMatch();
    BuildingModel& buildings = match.Need<BuildingModel>();
    BuildingController& controller = match.Need<BuildingController>();
    BuildingLife& life = match.Need<BuildingLife>();
};
