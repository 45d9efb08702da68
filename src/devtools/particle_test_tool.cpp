/*
 * Plays particle effects in the scene, chosen and scaled with keys. Created collects the keys of
 * the effects and connects clicks and drawing. Updated reads the input and then advances the guns
 * in _playedList, to which Spawn adds and which the ON_DRAW listener draws.
 */
#include "devtools/particle_test_tool.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/app.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

// Effects for the interface have sprites instead of models.
bool IsOfTheWorld(const LayeredEffect& effect) {
    // One layer without a model is enough to leave an effect out. An effect with no layers passes.
    return std::ranges::none_of(effect.layers, [](const ParticleLayer& layer) { return layer.model.empty(); });
}

}  // namespace

void ParticleTestTool::Created() {
    Scope& scene = GetScope();
    for (const LayeredEffect& effect : scene.Need<ParticleEffects>().All()) {
        if (IsOfTheWorld(effect)) _resourcesList.push_back(effect.key);
    }
    scene.Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        Spawn(pixel);
        return true;
    });
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        for (const ParticleGun& gun : _playedList) gun.Draw(list);
    });
    ShowChosen();
}

void ParticleTestTool::Updated() {
    const auto& input = GetScope().Need<Input>();
    const bool isLarger = input.IsPressed('='), isSmaller = input.IsPressed('-');
    // If both keys are pressed in the same frame, enlarging wins; the next pair gives way to
    // "next" likewise.
    if (isLarger || isSmaller) isLarger ? Enlarge() : Shrink();
    const bool isNext = input.IsPressed('x'), isPrevious = input.IsPressed('z');
    if (isNext || isPrevious) isNext ? NextEffect() : PreviousEffect();
    if (input.IsPressed('c')) Spawn(GetScope().Need<Pointers>().Position());
    if (input.IsPressed('v')) StopAll();
    // Runs after the keys are handled, so a gun spawned by 'c' already advances in this frame.
    for (ParticleGun& gun : _playedList) gun.Advance(GetScope().Need<FrameClock>().DeltaTime());
}

void ParticleTestTool::Choose(int index) {
    // Without effects the remainder below would divide by zero.
    if (_resourcesList.empty()) return;
    const int count = int(_resourcesList.size());
    // Wraps around at both ends: of 5 effects, index 5 leads to 0 and -1 to 4. Adding the count
    // keeps the remainder from being negative for a step below 0.
    list_index = (index + count) % count;
    ShowChosen();
}

void ParticleTestTool::Scale(int scale) {
    target_scale = std::max(scale, 1);
    ShowChosen();
}

void ParticleTestTool::ShowChosen() {
    // With an empty list the text stays as it is. The cast turns a negative index into a huge one,
    // which fails this check too.
    if (size_t(list_index) < _resourcesList.size())
        debug_text->SetText(fmt::format("{}x {} - {}", target_scale, list_index, _resourcesList[size_t(list_index)]));
}

void ParticleTestTool::Spawn(Vector2 pixel) {
    if (size_t(list_index) >= _resourcesList.size()) return;
    Vector3 place = GetScope().Get<CameraUtil>().GetScreenWorldPosition(pixel, 1);
    // The pointer decides only x and z; the height is the tool's own setting.
    place.y = instantiate_y;
    const auto scale = float(target_scale);
    ParticleGun& gun = _playedList.emplace_back(GetScope(), _resourcesList[size_t(list_index)]);
    gun.MoveTo(Matrix4::Placed(place, {}, {scale, scale, scale}));
    gun.Play();
}
