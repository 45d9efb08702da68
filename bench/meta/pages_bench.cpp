#include <benchmark/benchmark.h>

#include "engine/app/app.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/font/fonts.h"
#include "engine/ui/paint/painter.h"
#include "meta/meta_start.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_player.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/cards/card_grid_component.h"

namespace pages_bench {

constexpr int Width = 1280, Height = 720;

// An empty canvas of the menu, with a player who owns much.
class Menu {
public:
    Menu() : _app({PackedDataFolder(), _kept.Path()}, _screen, _time) {
        StartView(_app);
        StartMeta(_app);
        SignInSample(_app, SamplePlayer::Rich);
        // Loads the fonts of Latin text, so that the measurements leave this out.
        for (const char* font : {"regular", "bold", "display"})
            _app.Need<Fonts>().FaceFor(_app.Need<Theme>().FontOf(font), U'M');
        _canvas = _app.Need<Scenes>().Root().AddChild("canvas");
        _canvas->Add<Canvas>();
        Frame();
    }

    Object& Add(const std::string& key) { return *_app.Need<Templates>().Instantiate(key, *_canvas); }

    // Runs a frame and lists the interface's quads, but does not draw them.
    void Frame() {
        _time.Advance(1 / 30.0);
        _app.SkipPicture();
        _app.RunFrame();
        _app.Need<Painter>().Begin({Width, Height});
        _app.Need<Canvases>().Paint(_app.Need<Painter>());
    }

private:
    Screen _screen{Width, Height};
    ManualTime _time;
    TemporaryFolder _kept;
    App _app;
    Ref<Object> _canvas;
};

// Measures the opening of a page, without drawing it. It should take less than 16 ms, or 26 ms for the story.
void OpenPage(benchmark::State& state, const std::string& key) {
    SampleList samples;
    for (SampleList folder : {CardsSamples(), ProgressSamples(), RewardSamples()}) samples.merge(folder);
    for (auto _ : state) {
        state.PauseTiming();
        auto menu = std::make_unique<Menu>();
        state.ResumeTiming();
        Object& page = menu->Add(key);
        if (const auto sample = samples.find(key); sample != samples.end()) sample->second(page);
        menu->Frame();
        state.PauseTiming();
        menu.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(OpenPage, achievements, "achievement_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, card, "preset_card_detail_view")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, cards, "preset_edit_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, levels, "user_level_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, market, "mall_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, pass, "battle_pass_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, story, "story_map_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, town, "game_mode_selection_panel")->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(OpenPage, reward, "reward_fly_view")->Unit(benchmark::kMillisecond)->Iterations(5);

// Measures a frame of scrolling. 1,000 cards should cost at most 1.3 times as much as 50.
void ScrollCards(benchmark::State& state) {
    Menu menu;
    Object& page = menu.Add("card_list");
    std::vector<UserCardItemData> cards;
    for (int card = 0; card < state.range(0); ++card) cards.push_back({{.ItemId = 4 + card % 10, .Exp = card}, 1});
    page.Get<CardGridComponent>()->Show({{"sample_card_0", cards}});
    menu.Frame();
    ScrollRect& scroll = *page.Get<ScrollRect>();
    const float whole = scroll.Range().y;
    float offset = 0;
    for (auto _ : state) {
        offset = offset + 60 > whole ? 0 : offset + 60;
        scroll.SetNormalizedPosition({0, 1 - offset / whole});
        menu.Frame();
    }
}
BENCHMARK(ScrollCards)->Arg(50)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace pages_bench
