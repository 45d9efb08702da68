/*
 * Times the interface without a real display: opening a screen, drawing one that doesn't change,
 * and scrolling a list. Stage runs an app whose template loader mixes the packed templates with
 * two made here, a row and a screen. Open instantiates that screen under the canvas, and each
 * Frame moves a manual clock and runs the app once.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <string>

#include "engine/app/app.h"
#include "engine/app/engine_components.h"
#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "engine/template/templates.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/text/label.h"

namespace elements_bench {

// Makes five objects: the row, the icon, the name, the button and the button's label. ScreenOf
// relies on this number.
constexpr const char* Row = R"({"rect": ["fill_width", 0, 56], "Image": "panel_inset", "Row": 8, "children": [
    {"rect": [40, 40], "Image": "home"}, {"name": "name", "Label": {"text": "Woodcutters' Camp"}, "LayoutElement": {"flexible": [1, 0]}},
    {"rect": [120, 44], "Image": "button", "Button": {}, "children": [{"Label": {"text": "Build", "style": "button"}}]}]})";

// An empty canvas on a screen that draws nothing.
class Stage {
public:
    explicit Stage(std::string screenTemplate) {
        RegisterEngineComponents(_app.Get<ComponentTypes>(), _app.Get<Handlers>());
        // The loader holds its own copy of the screen's text, so it can be called after the
        // constructor returns.
        _app.Make<Templates>(_app, [screenTemplate](const std::string& path) -> std::optional<std::string> {
            if (path.starts_with("Bench/")) return path == "Bench/bench_row.json" ? Row : screenTemplate;
            std::string text = ReadFile(PackedDataFolder() / path).value();
            if (path != "prefab_paths.json") return text;
            // Adds both templates to the front of the game's list, so that they are found by name.
            // The text ends with a comma because the game's entries follow.
            return text.insert(
                text.find('[') + 1,
                R"({"FileName": "bench_row", "Path": "Bench"}, {"FileName": "bench_screen", "Path": "Bench"},)");
        });
        _canvas = _app.Need<Scenes>().Root().AddChild("canvas")->Add<Canvas>();
    }

    Ref<Object> Open() { return _app.Need<Templates>().Instantiate("bench_screen", _canvas->GetObject()); }
    void Frame() {
        // Time moves by a thirtieth of a second however long the frame really takes.
        _time.Advance(1 / 30.0);
        _app.RunFrame();
    }

private:
    // The app uses the screen, the clock and the folder, so they are declared before it and
    // outlive it.
    Screen _screen{1280, 720};
    ManualTime _time;
    TemporaryFolder _persistent;
    App _app{{PackedDataFolder(), _persistent.Path()}, _screen, _time};
    Ref<Canvas> _canvas;
};

std::string ScreenOf(int64_t elements) {
    std::string rows = R"({"base": "bench_row"})";
    // Starts at 1 because the first row is already there: 300 elements give 60 rows, and fewer
    // than 10 still give one.
    for (int64_t row = 1; row < elements / 5; ++row) rows += R"(, {"base": "bench_row"})";
    return R"({"Grid": {"cellSize": [400, 34]}, "children": [)" + rows + "]}";
}

// Measures how long a screen takes to open, from the template to the quads of its first picture.
void OpenScreen(benchmark::State& state) {
    Stage stage(ScreenOf(state.range(0)));
    const Ref<Object> first = stage.Open();  // The first screen loads the template, the sprites and the fonts.
    stage.Frame();
    first->DestroyNow();
    for (auto _ : state) {
        const Ref<Object> screen = stage.Open();
        stage.Frame();
        state.PauseTiming();
        screen->DestroyNow();
        // Runs a frame without the screen while the timer is paused, so the cost of removing it
        // doesn't count towards the next opening.
        stage.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenScreen)->Arg(300)->Unit(benchmark::kMillisecond);

void ScreenAtRest(benchmark::State& state) {
    Stage stage(ScreenOf(state.range(0)));
    stage.Open();
    // The first frame does the work of a new screen, which should not count here.
    stage.Frame();
    for (auto _ : state) stage.Frame();
}
BENCHMARK(ScreenAtRest)->Arg(300)->Unit(benchmark::kMillisecond);

void ScrollList(benchmark::State& state) {
    Stage stage(R"({"base": "kit_list", "rect": [600, 500], "RecyclingList": {"row": "bench_row"}})");
    const Ref<Object> list = stage.Open();
    // The callback fills a row for a given index. It finds the label by the child's name, which
    // must match the one in Row.
    list->Get<RecyclingList>()->SetRows(int(state.range(0)), [](int index, Object& row) {
        row.Child("name")->Get<Label>()->SetText(fmt::format("Camp {}", index));
    });
    stage.Frame();
    ScrollRect& scroll = *list->Get<ScrollRect>();
    float step = 30;
    for (auto _ : state) {
        const float next = scroll.Offset().y + step;
        // Turns round at either end, so the list keeps moving for any number of rounds.
        if (next < 0 || next > scroll.Range().y) step = -step;
        scroll.SetOffset({0, next});
        stage.Frame();
    }
}
// The two lengths show whether a frame's cost depends on the rows that are out of sight.
BENCHMARK(ScrollList)->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace elements_bench
