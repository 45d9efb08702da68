#include "engine/motion/tweens.h"

#include <benchmark/benchmark.h>

#include <array>
#include <memory>
#include <vector>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"

namespace tweens_bench {

struct Figure : Owner {
    Vector3 place;
    Quaternion rotation;
    float alpha = 0;
    Color color;
};

Tween Fade(Tweens& tweens, Figure& figure) { return tweens.To(figure, figure.alpha, 1, 1); }
Tween Tint(Tweens& tweens, Figure& figure) {
    return tweens.To(figure, figure.color, Color{0, 0, 0, 0}, 1).Eased(EaseKind::OutCubic);
}
Tween Move(Tweens& tweens, Figure& figure) {
    const auto get = [&figure] { return figure.place; };
    const auto set = [&figure](Vector3 place) { figure.place = place; };
    return tweens.To(figure, get, set, {1, 2, 3}, 1);
}
Tween Turn(Tweens& tweens, Figure& figure) {
    return tweens.To(figure, figure.rotation, Quaternion::FromEuler({0, 90, 0}), 1);
}

void StepRunningTweens(benchmark::State& state) {
    constexpr auto Kinds = std::array{Fade, Tint, Move, Turn};
    ManualTime time;
    Scope app;
    FrameClock& clock = app.Make<FrameClock>(time);
    Tweens& tweens = app.Get<Tweens>();
    std::vector<std::unique_ptr<Figure>> figures;
    for (int64_t i = 0; i < state.range(0); ++i) {
        Figure& figure = *figures.emplace_back(std::make_unique<Figure>());
        Kinds[i % std::size(Kinds)](tweens, figure).Loops(Endless, Loop::Yoyo);
    }
    for (auto _ : state) {
        time.Advance(1.0 / 60);
        clock.BeginFrame();
        tweens.Step();
    }
}
BENCHMARK(StepRunningTweens)->Arg(3000)->Unit(benchmark::kMicrosecond);

}  // namespace tweens_bench
