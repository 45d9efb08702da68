#include "view/scenes/demonstration.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/app/app.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "sim/script/town_words.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace {

// The camera swings back and forth by this angle, and takes this long in each direction.
constexpr float SwingDegrees = -45;
constexpr float SecondsPerSwing = 70;

// The camera moves away while the town grows.
constexpr float NearDistance = 19, FarDistance = 34;
constexpr float SecondsToFar = 60;

// In tiles. Enemies within FightRadius of the foremost one belong to the same fight. The camera looks at a point that
// is FightDepth nearer to the town, where the defenders are.
constexpr float FightRadius = 7, FightDepth = 3;
constexpr float FollowSeconds = 1.2f;
constexpr float SecondsAfterAFight = 4;  // Time to see the last enemy fall.

// Returns the point to look at: the fight nearest to the town, or a slightly farther one that is already in view.
std::optional<Vector3> FindFight(const EnemyGrid& enemies, Vector3 town, Vector3 view) {
    const auto placeOf = [&](const QuadrantData& enemy) {
        return Vector3{float(enemy.Position.x), town.y, float(enemy.Position.y)};
    };
    const auto remoteness = [&](const QuadrantData& enemy) {
        return enemy.InsideMap ? Distance(placeOf(enemy), town) + Distance(placeOf(enemy), view) / 2 : INFINITY;
    };
    const std::span<const QuadrantData> all = enemies.All();
    const auto foremost = std::ranges::min_element(all, {}, remoteness);
    if (foremost == all.end() || !foremost->InsideMap) return std::nullopt;

    Vector3 sum;
    float count = 0;
    for (const QuadrantData& enemy : all) {
        if (Distance(placeOf(enemy), placeOf(*foremost)) > FightRadius) continue;
        sum += placeOf(enemy);
        ++count;
    }
    const Vector3 middle = sum / count;
    return Lerp(middle, town, FightDepth / std::max(Distance(middle, town), FightDepth));
}

}  // namespace

void Demonstration::Started() {
    Scope& scene = GetScope();
    auto& match = scene.Need<HostedMatch>().match;
    _script = scene.Need<DemonstrationScript>().script;
    scene.Need<MatchView>().SetScripted(true);
    TownWords::HandleHits(match);
    scene.Need<HostedMatch>().server.BeforeEachFrame([this, &match](int frame) { _script.Run(frame, match); });
    ShowTown();
    const bool endsAtTouch = scene.Need<DemonstrationScript>().endsAtTouch;
    scene.Parent()->Need<EventBus>().Listen<ON_INPUT>(*this, [this, endsAtTouch](const Input& input) {
        const bool isTouched = input.mousePressed || !input.touches.empty();
        if (isTouched || input.wheel != 0 || input.keysHeld.any()) {
            GetScope().Need<Tweens>().Kill(*this);
            _steersView = false;
        }
        if (isTouched && endsAtTouch) DestroyNow();
    });
}

void Demonstration::Updated() {
    Scope& scene = GetScope();
    auto& camera = scene.Need<CameraHolder>();
    if (!_steersView || camera.LockMoving.Locked()) return;
    const auto& match = scene.Need<MatchView>();
    const Vector3 town = MapAlgorithms::GetTilePositionByTileIndex(match.Read<MapController>().GetMapCenter());
    const Vector3 view = camera.GetObject().Position();
    const auto& clock = scene.Need<FrameClock>();
    const std::optional<Vector3> fight = FindFight(match.Read<EnemyGrid>(), town, view);
    if (fight) _staysUntil = clock.Time() + SecondsAfterAFight;
    if (!fight && clock.Time() < _staysUntil) return;
    const float share = 1 - std::exp(-clock.UnscaledDeltaTime() / FollowSeconds);
    camera.ForcedCameraFocusOn(Lerp(view, fight.value_or(town), share), false);
}

void Demonstration::Destroyed() {
    GetScope().Need<MatchView>().SetScripted(false);
    GetScope().Need<HostedMatch>().server.BeforeEachFrame({});
}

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
