#include "view/scenes/demonstration.h"

#include "sim/match/local_server.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

void Demonstration::Started() {
    Scope& scene = GetScope();
    _script = *scene.Need<NextMatch>().demonstration;
    scene.Need<LocalServer>().BeforeEachFrame(
        [this, &match = scene.Need<Match>()](int frame) { _script.Run(frame, match); });

    constexpr float SecondsPerCircle = 300;
    Object& camera = scene.Need<CameraHolder>().GetObject();
    const float start = camera.Rotation().Euler().y;
    const auto turn = [&camera](float degrees) { camera.SetRotation(Quaternion::FromEuler({0, degrees, 0})); };
    scene.Need<Tweens>().Run(*this, start, start + 360, SecondsPerCircle, turn).Eased(EaseKind::Linear).Loops(Endless);

    scene.Parent()->Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        if (input.mousePressed || !input.touches.empty()) DestroyNow();
    });
}

void Demonstration::Destroyed() { GetScope().Need<LocalServer>().BeforeEachFrame({}); }
