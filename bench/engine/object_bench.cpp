#include <benchmark/benchmark.h>

#include "engine/object/scenes.h"
#include "engine/template/templates.h"

namespace object_bench {

struct Still : Component {};

struct Busy : Component {
    int updates = 0;
    void Updated() override { ++updates; }
};

void UpdateComponents(benchmark::State& state) {
    Scope app;
    Scenes& scenes = app.Get<Scenes>();
    for (int number = 0; number < 10000; ++number) {
        const Ref<Object> object = scenes.Root().AddChild("object");
        number < state.range() ? void(object->Add<Busy>()) : void(object->Add<Still>());
    }
    double time = 0;
    const auto frame = [&] {
        scenes.Start();
        scenes.Update();
        scenes.LateUpdate();
        scenes.RemoveDestroyed(time += 0.02);
    };
    frame();
    for (auto _ : state) frame();
}
BENCHMARK(UpdateComponents)->Arg(0)->Arg(100)->Arg(10000);

void PlaceMovedObjects(benchmark::State& state) {
    Scope app;
    const Ref<Object> rig = app.Get<Scenes>().Root().AddChild("rig");
    std::vector<Ref<Object>> leaves;
    for (int number = 0; number < 1000; ++number) {
        leaves.push_back(rig->AddChild("body")->AddChild("arm")->AddChild("hand"));
        leaves.back()->SetLocalPosition({1, 2, 3});
    }
    for (auto _ : state) {
        rig->TurnAround({}, {0, 1, 0}, 1);
        for (const Ref<Object>& leaf : leaves) benchmark::DoNotOptimize(leaf->ToWorld());
    }
}
BENCHMARK(PlaceMovedObjects);

void InstantiateTemplate(benchmark::State& state) {
    Scope app;
    Scenes& scenes = app.Get<Scenes>();
    app.Get<ComponentTypes>().Register<Still>("Still");
    Templates templates(app, [](const std::string& path) -> std::optional<std::string> {
        if (path == "prefab_paths.json") return R"({"content": [{"FileName": "view", "Path": "UI"}]})";
        std::string children;
        for (int number = 0; number < 49; ++number) children += R"({"components": [{"Still": {}}]},)";
        children.pop_back();
        return R"({"components": [{"Still": {}}], "children": [)" + children + "]}";
    });
    for (auto _ : state) {
        templates.Instantiate("view", scenes.Root())->Destroy();
        scenes.RemoveDestroyed(0);
    }
}
BENCHMARK(InstantiateTemplate);

}  // namespace object_bench
