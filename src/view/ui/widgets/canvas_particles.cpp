/*
 * Simulates the layers of a named effect and paints them as sprites inside an interface element.
 * Created builds one system per layer, all drawing on one pool; Updated advances them and Paint
 * draws their current state. The simulation uses the effect's own lengths, and `unit` converts
 * between these and the element's.
 */
#include "view/ui/widgets/canvas_particles.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/paint/sprites.h"

void CanvasParticles::Created() {
    const LayeredEffect* found = GetScope().Need<ParticleEffects>().Find(effect);
    // Leaves the layers empty, so Play, Updated and Paint then do nothing.
    if (!found) return LogError("There is no effect \"{}\".", effect);
    for (const ParticleLayer& layer : found->layers)
        _layers.emplace_back(_pool, layer, GetScope().Need<Sprites>().Get(layer.sprite));
}

void CanvasParticles::Enabled() {
    if (playWhenEnabled) Play();
}

void CanvasParticles::Play() {
    for (Layer& layer : _layers) layer.system.Play();
}

void CanvasParticles::Stop() {
    for (Layer& layer : _layers) layer.system.Stop();
}

bool CanvasParticles::IsPlaying() const {
    return std::ranges::any_of(_layers, [](const Layer& layer) { return layer.system.IsPlaying(); });
}

void CanvasParticles::Updated() {
    if (!IsPlaying()) return;
    const Vector2 part =
        fromAllOver ? Vector2{_pool.random.Float(0, 1), _pool.random.Float(0, 1)} : Vector2{0.5f, 0.5f};
    // With a unit of 100, a point at 250 in the element is 2.5 in the effect. Paint multiplies by
    // the same unit.
    const Vector2 source = GetRectTransform().GetRect().At(part) / unit;
    const float seconds = GetScope().Need<FrameClock>().UnscaledDeltaTime();
    for (Layer& layer : _layers) layer.system.Advance(seconds, Matrix4::Placed({source.x, source.y, 0}));
}

void CanvasParticles::Paint(Painter& painter) {
    const Color own = GetColor();
    for (const Layer& layer : _layers) {
        painter.additive = layer.glows;
        for (size_t i = 0; i < layer.system.Places().size(); ++i) {
            const auto [x, y, depth, size] = layer.system.Places()[i] * unit;
            const auto [r, g, b, a] = layer.system.Colors()[i];
            // The place is the particle's middle, so half the size is taken off to get the
            // rectangle's corner.
            painter.Draw(*layer.sprite, {x - size / 2, y - size / 2, size, size},
                         {r * own.r, g * own.g, b * own.b, a * own.a});
        }
    }
    // The painter is shared with what is drawn next, which must not inherit the glow of the last
    // layer.
    painter.additive = false;
}
