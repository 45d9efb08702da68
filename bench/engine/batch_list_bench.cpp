#include <benchmark/benchmark.h>

#include "engine/draw/batch_list.h"
#include "engine/draw/camera.h"

namespace batch_list_bench {

// Fills a DrawList with a forest of instances and 600 single houses, and builds its batches.
void BuildBatches(benchmark::State& state) {
    MeshData data;
    data.AddFace({{0, 0, 0}, {0, 1, 0}, {1, 0, 0}});
    const std::vector<Mesh> houses(30, Mesh(data));
    const Mesh tree(data);
    const Material solid("standard");
    std::vector<Matrix4> forest;
    for (int i = 0; i < state.range(0); ++i) {
        forest.push_back(Matrix4::Placed({float(i % 100), 0, float(i / 100) * 10000 / float(state.range(0))}));
    }
    const std::vector<Color> tints(forest.size());
    Camera camera;
    camera.position = {50, 30, 10};
    camera.rotation = Quaternion::FromEuler({45, 0, 0});
    const Matrix4 toPicture = camera.ToPicture(16 / 9.0f);
    DrawList list;
    BatchList batches;
    for (auto _ : state) {
        list.Clear();
        for (int i = 0; i < 600; ++i) list.Draw(houses[size_t(i % 30)], solid, forest[size_t(i)]);
        list.DrawInstances(tree, solid, forest, {{"_Tint", tints}});
        batches.Build(list, Pass::Opaque, toPicture);
        benchmark::DoNotOptimize(batches.Data().data());
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(BuildBatches)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace batch_list_bench
