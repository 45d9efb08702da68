/*
 * Moves an object along one of three kinds of path, chosen once at the start. Crossing and falling
 * each run a single tween through Move, while flashing repeats an endless sequence of jumps.
 * Random places come from the generator in TownPlaces, and the particle lists are played or
 * stopped at the moments that the flags select.
 */
#include "view/render/weather/scene_object_random_moveable.h"

#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "view/units/town_places.h"

namespace {

constexpr float OffMapDistance = 20;
constexpr Vector3 OutOfSight = {0, -100, 0};
constexpr float SkyWidth = 120;  // The width of the square from which things fall.

}  // namespace

void SceneObjectRandomMoveable::Started() {
    switch (move_type) {
        case MoveType::LINEAR:
            return Cross();
        case MoveType::RANDOM_FLASH:
            return Flash();
        case MoveType::FALLING_FROM_SKY:
            return Fall();
    }
}

void SceneObjectRandomMoveable::Cross() {
    auto& town = GetScope().Get<TownPlaces>();
    const auto eitherSide = [&] {
        // Drawn separately for x and z, so the start lies beyond one of the map's four corners.
        // With a map_width of 60, each is -20 or 80.
        return town.random.Int(0, 2) == 0 ? -OffMapDistance : float(map_width) + OffMapDistance;
    };
    const Vector3 start = {eitherSide(), 1, eitherSide()};
    const TileIndex through = town.RandomTileNearABuilding(false);
    // Mirrors the start about the chosen tile, which puts that tile in the middle of the way: from
    // x = -20 through 30 to 80. The height is not mirrored.
    const Vector3 end = {2 * float(through.x) - start.x, linear_end_point_height, 2 * float(through.y) - start.z};
    Move(start, end, Distance(start, end) / speed);
}

void SceneObjectRandomMoveable::Flash() {
    const auto appear = [this] {
        Random& random = GetScope().Get<TownPlaces>().random;
        const Vector2 place =
            moveable_start_point + Vector2{random.Float(0, moveable_width.x), random.Float(0, moveable_width.y)};
        GetObject().SetPosition({place.x, 1, place.y});
        if (play_particle_when_stay) PlayParticles();
    };
    // Each round begins out of sight, so the object is first seen after disappear_duration. With
    // the default values a round takes 1 + 0.2 seconds.
    GetScope()
        .Need<Tweens>()
        .Sequence(*this)
        .Call([this] { GetObject().SetPosition(OutOfSight); })
        .Interval(disappear_duration)
        .Call(appear)
        .Interval(stay_duration)
        .Loops(Endless);
}

void SceneObjectRandomMoveable::Fall() {
    Random& random = GetScope().Get<TownPlaces>().random;
    const Vector3 start = {random.Float(0, SkyWidth), start_height, random.Float(0, SkyWidth)};
    const TileIndex target = ChooseWhereToFall();
    // The target is fixed before the fall begins. On landing, playing comes before stopping, so a
    // source in both lists ends up stopped.
    Move(start, {float(target.x), end_point_height, float(target.y)}, falling_duration).OnComplete([this] {
        if (play_particle_when_hit_ground) PlayParticles();
        if (!stop_particle_when_hit_ground) return;
        for (const Ref<ParticleSource>& source : stop_particle_list) source->Stop();
    });
}

TileIndex SceneObjectRandomMoveable::ChooseWhereToFall() const {
    auto& town = GetScope().Get<TownPlaces>();
    // A ratio of 0.5 gives 500, so draws up to 500 aim at a building and higher ones at a tile
    // near one.
    const bool aims = hit_building_ratio * 1000 >= float(town.random.Int(0, 1000));
    const BuildingDao* building = aims ? town.RandomBuilding(false) : nullptr;
    // Also falls back to a nearby tile when RandomBuilding returns null.
    return building ? building->index : town.RandomTileNearABuilding(false);
}

Tween SceneObjectRandomMoveable::Move(Vector3 from, Vector3 to, float seconds) {
    const auto put = [this](Vector3 position) { GetObject().SetPosition(position); };
    // Places the object at once, so that it does not wait at its old position for the tween's
    // first step.
    put(from);
    return GetScope().Need<Tweens>().Run(*this, from, to, seconds, put).Eased(EaseKind::Linear);
}

void SceneObjectRandomMoveable::PlayParticles() const {
    for (const Ref<ParticleSource>& source : playing_particle_list) source->Play();
}
