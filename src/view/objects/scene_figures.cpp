#include "view/objects/scene_figures.h"

#include "engine/app/app.h"
#include "engine/app/frame_events.h"
#include "engine/screen/renderer.h"

namespace {

// In vertices. The larger budget applies with multisampling.
constexpr size_t FigureBudget = 48'000, RichFigureBudget = 1'500'000;

}  // namespace

SceneFigures::SceneFigures(Scope& scene) : crowd(scene.Need<VA_AnimationLibrary>()) {
    const auto& renderer = scene.Need<Renderer>();
    const auto& screen = scene.Need<Screen>();
    const auto& camera = scene.Need<Camera>();
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_CAMERA_SETTLED>(*this, [this, &camera, &screen, &renderer] {
        crowd.Begin(camera, Vector2{float(screen.Width()), float(screen.Height())} * renderer.renderScale);
    });
    events.Listen<ON_DRAW>(*this, [this, &renderer](DrawList& list) {
        crowd.Draw(list, renderer.multisampling ? RichFigureBudget : FigureBudget);
    });
}
