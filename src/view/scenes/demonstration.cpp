#include "view/scenes/demonstration.h"

#include "sim/script/town_words.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace {

// The view swings to and fro on the side to which the doors look.
constexpr float SwingDegrees = -45;
constexpr float SecondsPerSwing = 70;

// The view draws back while the town grows.
constexpr float NearDistance = 19, FarDistance = 34;
constexpr float SecondsToFar = 60;

}  // namespace

void Demonstration::Started() {
    Scope& scene = GetScope();
    auto& match = scene.Need<HostedMatch>().match;
    _script = scene.Need<DemonstrationScript>().script;
    TownWords::HandleHits(match);
    scene.Need<HostedMatch>().server.BeforeEachFrame([this, &match](int frame) { _script.Run(frame, match); });
    ShowTown();
    scene.Parent()->Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        if (input.wheel != 0 || input.keysHeld.any()) GetScope().Need<Tweens>().Kill(*this);
        if (input.mousePressed || !input.touches.empty()) DestroyNow();
    });
}

void Demonstration::Destroyed() { GetScope().Need<HostedMatch>().server.BeforeEachFrame({}); }

void Demonstration::ShowTown() {
    auto& camera = GetScope().Need<CameraHolder>();
    auto& tweens = GetScope().Need<Tweens>();
    const auto turn = [&camera](float degrees) {
        camera.GetObject().SetRotation(Quaternion::FromEuler({0, degrees, 0}));
    };
    const float start = camera.GetObject().Rotation().Euler().y;
    tweens.Run(*this, start, start + SwingDegrees, SecondsPerSwing, turn)
        .Eased(EaseKind::InOutSine)
        .Loops(Endless, Loop::Yoyo);

    const auto drawBack = [&camera](float distance) { camera.SetCameraDistance(distance); };
    tweens.Run(*this, NearDistance, FarDistance, SecondsToFar, drawBack).Eased(EaseKind::InOutSine);
}
