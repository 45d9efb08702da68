#include "view/ui/framework/camera/camera_movement.h"

#include "view/ui/framework/camera/camera_holder.h"

namespace {

constexpr float Strength = 0.5f;  // Degrees.
constexpr float JoltsPerSecond = 10;
constexpr float Duration = 10;
constexpr float Delay = 5;

}  // namespace

void CameraMovement::Started() {
    auto& camera = GetScope().Need<CameraHolder>();
    const auto get = [&camera] { return camera.GetObject().Rotation().Euler(); };
    const auto set = [&camera](Vector3 degrees) { camera.GetObject().SetRotation(Quaternion::FromEuler(degrees)); };
    GetScope()
        .Need<Tweens>()
        .Shake(camera, get, set, {0, Strength, Strength}, JoltsPerSecond, Duration)
        .Delay(Delay)
        .Loops(Endless);
}

void CameraMovement::Destroyed() { GetScope().Need<Tweens>().Kill(GetScope().Need<CameraHolder>()); }
