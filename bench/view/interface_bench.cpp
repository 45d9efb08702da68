#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <stdexcept>

#include "engine/app/app.h"
#include "engine/app/frame_events.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/image.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/text/label.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace interface_bench {

constexpr int Width = 1280, Height = 720;

class Stage {
public:
    Stage() : _screen(Open()), _app({PackedDataFolder(), _persistent.Path()}, *_screen, _time) {
        StartView(_app);
        _canvas = _app.Need<Scenes>().Root().AddChild("canvas");
        _canvas->Add<Canvas>();
    }

    Scope& Scene() const { return _canvas->GetScope(); }
    Object& Top() const { return *_canvas; }

    Object& Add(const std::string& key, Object& parent) { return *_app.Need<Templates>().Instantiate(key, parent); }

    static Object& Put(Object& element, Vector2 at, Vector2 size) {
        RectTransform::Of(element).SetPlacement(Anchor::BottomLeft, at, size);
        return element;
    }

    // Lays out and paints the interface. With `draws`, also draws it and waits for the GPU.
    void Present(bool draws) {
        auto& painter = _app.Need<Painter>();
        _app.Need<Canvases>().LayOut();
        painter.Begin({Width, Height});
        _app.Need<Canvases>().Paint(painter);
        if (!draws) return;
        _app.Need<Renderer>().DrawInterface(painter.Quads());
        glFinish();
    }

    template <typename Frame>
    void Measure(benchmark::State& state, Frame frame) {
        Settle();
        for (auto _ : state) frame();
        const QuadList& list = _app.Need<Painter>().Quads();
        state.counters["elements"] = double(_canvas->GetAllWithin<RectTransform>().size() - 1);
        state.counters["quads"] = double(list.quads.size());
        state.counters["draws"] = double(list.draws.size());
    }

private:
    // Runs frames until the atlas is complete and the driver has compiled the shaders.
    void Settle() {
        for (int frame = 0; frame < 3; ++frame) {
            _time.Advance(1 / 30.0);
            _app.RunFrame();
        }
        glFinish();
    }

    static std::unique_ptr<Screen> Open() {
        auto screen = OpenOffScreen(Width, Height);
        if (!screen) throw std::runtime_error("nothing to draw on");
        return screen;
    }

    std::unique_ptr<Screen> _screen;
    ManualTime _time;
    TemporaryFolder _persistent;
    App _app;
    Ref<Object> _canvas;
};

// The column "CPU" is the time of all threads, including those of the software renderer.
void InMilliseconds(benchmark::internal::Benchmark* cases) {
    cases->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}

// Paints 1,000 icons of 24 pixels. They should need only one draw call.
void ThousandQuads(benchmark::State& state) {
    constexpr std::string_view Icons[] = {"coin", "exp", "resource_icon_wood", "resource_icon_food", "lock"};
    Stage stage;
    for (int i = 0; i < 1000; ++i) {
        Object& icon = Stage::Put(*stage.Top().AddChild("icon"), Vector2{float(i % 40), float(i / 40)} * 28, {24, 24});
        icon.Add<Image>()->SetSprite(Icons[i % std::size(Icons)]);
    }
    stage.Measure(state, [&] { stage.Present(state.range(0)); });
}
BENCHMARK(ThousandQuads)->ArgName("gpu")->DenseRange(0, 1)->Apply(InMilliseconds);

// A store over three quarters of the screen, with 50 wares of 10 active elements each.
void BusyScreen(benchmark::State& state) {
    Stage stage;
    Object& panel = Stage::Put(*stage.Top().AddChild("store"), {60, 50}, {1160, 620});
    panel.Add<Image>()->SetSprite("panel");
    for (int i = 0; i < 50; ++i) {
        Object& ware = Stage::Put(*panel.AddChild("ware"), {30 + float(i % 10) * 110, 24 + float(i / 10) * 116}, {});
        Stage::Put(stage.Add("kit_slot", ware), {20, 50}, {62, 62}).GetWithin<Label>()->SetText(std::to_string(7 * i));
        Stage::Put(stage.Add("kit_bar", ware), {6, 36}, {90, 14}).Child("fill")->Get<Image>()->SetFillAmount(i / 50.f);
        Stage::Put(*ware.AddChild("name"), {0, 16}, {104, 22}).Add<Label>()->SetText(i % 2 ? "Crossbow" : "床弩图纸");
        Object& price = Stage::Put(*ware.AddChild("price"), {20, 0}, {80, 18});
        Stage::Put(*price.AddChild("coin"), {}, {18, 18}).Add<Image>()->SetSprite("coin");
        Stage::Put(*price.AddChild("count"), {18, 0}, {50, 18}).Add<Label>()->SetText(std::to_string(120 + 35 * i));
    }
    stage.Measure(state, [&] { stage.Present(state.range(0)); });
}
BENCHMARK(BusyScreen)->ArgName("gpu")->DenseRange(0, 1)->Apply(InMilliseconds);

// Measures health bars under a moving camera. With 1 step, they are only placed; with 2, also painted into the quad
// list; with 3, also drawn by the GPU.
void ThousandFollowers(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 1000; ++i) {
        Object& bar = stage.Add("kit_scene_bar", stage.Top());
        bar.Get<ProgressBar>()->SetProgress(float(i % 10 + 1) / 10);
        bar.Get<UISceneFollower>()->followConstantPos = true;
        bar.Get<UISceneFollower>()->constantPos = {float(i % 40 - 20), float(i / 40 - 12), 25};
    }
    float& sway = stage.Scene().Get<Camera>().position.x;
    stage.Measure(state, [&] {
        sway = 1 - sway;
        stage.Scene().Need<EventBus>().Dispatch<ON_CAMERA_SETTLED>();
        if (state.range(0) > 1) stage.Present(state.range(0) > 2);
    });
}
BENCHMARK(ThousandFollowers)->ArgName("steps")->DenseRange(1, 3)->Apply(InMilliseconds);

}  // namespace interface_bench
