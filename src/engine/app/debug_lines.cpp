/*
 * Collects coloured lines and draws them over the scene until their time is up. An arrow is three
 * such lines. Asking a scene for its DebugLines makes the object on first use, and its constructor
 * subscribes to ON_DRAW, so nothing else has to be called in each frame.
 */
#include "engine/app/debug_lines.h"

#include <array>

#include "engine/app/app.h"

namespace {

// The shaft is as long as `direction`. The two head strokes start at the tip and point back,
// turned by `headAngle` to either side. With an angle of 20, they are turned by 200 and 160
// degrees.
void AddArrow(DebugLines& lines, Vector3 position, Vector3 direction, float headLength, float headAngle, Color color,
              float seconds) {
    const Vector3 tip = position + direction;
    lines.DrawLine(position, tip, color, seconds);
    for (const float angle : {180 + headAngle, 180 - headAngle}) {
        const Quaternion back = Quaternion::Look(direction) * Quaternion::FromEuler({0, angle, 0});
        lines.DrawLine(tip, tip + back * Vector3{0, 0, headLength}, color, seconds);
    }
}

}  // namespace

DebugLines::DebugLines(Scope& scene) : _clock(scene.Need<FrameClock>()) {
    _material.alwaysOnTop = true;
    _material.Set("_Width", 0.04f);
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void DebugLines::DrawLine(Vector3 from, Vector3 to, Color color, float seconds) {
    _lines.push_back({from, to, color, _clock.Time() + seconds});
}

void DebugLines::Draw(DrawList& list) {
    // The comparison is strict, so a line with 0 seconds, whose `until` equals the current time,
    // is still drawn in its own frame.
    std::erase_if(_lines, [this](const Line& line) { return line.until < _clock.Time(); });
    if (_lines.empty()) return;
    MeshData bands;
    for (const Line& line : _lines) bands.Append(LineAlong(std::array{line.from, line.to}, false, line.color));
    // All lines share one mesh. It is a member because the list is drawn only after this call
    // returns.
    _mesh.Replace(std::move(bands));
    list.Draw(_mesh, _material, {});
}

void Miscs::DrawArrow(Scope& scene, Vector3 position, Vector3 direction, float headLength, float headAngle) {
    AddArrow(scene.Get<DebugLines>(), position, direction, headLength, headAngle, Color::Hex(0x00FF00), 0.5f);
}

void Miscs::DrawArrow(Scope& scene, Vector3 position, Vector3 direction, Color color, float headLength,
                      float headAngle) {
    AddArrow(scene.Get<DebugLines>(), position, direction, headLength, headAngle, color, 0);
}
