#include "view/battle/shots/flying_weapons.h"

#include <algorithm>

#include "engine/app/app.h"
#include "engine/model/models.h"
#include "engine/template/templates.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/game_timer.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/weapons/weapon_flight.h"
#include "sim/match/match_view.h"
#include "view/building/buildings.h"
#include "view/render/lamp_map.h"

namespace {

constexpr float WeaponTicksPerSecond = 10;
constexpr Fix HeadingInterval = Fix(0.01);  // In seconds. A weapon points the way it has moved in this time.

bool Circles(const WeaponDataComponent& weapon) { return weapon.Config->motion_type == MotionType::CIRCLE; }

}  // namespace

FlyingWeapons::FlyingWeapons(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _match(scene.Need<MatchView>()),
      _timer(_match.Read<GameTimer>()),
      _buildings(scene.Need<Buildings>()),
      _lamps(scene.Get<LampMap>()),
      _weapons(_match) {}

void FlyingWeapons::Started() {
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        _crowd.Draw(list);
        _trails.Draw(list);
    });
}

void FlyingWeapons::Updated() {
    const int tick = _match.Read<FrameSyncService>().CurrentFrameIndex();
    AdvanceTime();
    ReadWeapons(tick);
    for (const size_t number : _flying) {
        Shot& shot = _shots[number];
        const int ticksOfGrace = shot.weapon.Arrived || Circles(shot.weapon) ? 0 : 1;
        if (tick - shot.tick > ticksOfGrace) shot = {};
    }
    std::erase_if(_flying, [this](size_t number) { return !_shots[number].look; });

    _crowd.Clear();
    _trails.Clear();
    for (const size_t number : _flying) {
        if (_shots[number].look->model) Show(_shots[number]);
    }
}

void FlyingWeapons::ReadWeapons(int tick) {
    _weapons.ForEach([&](Entity entity, const WeaponDataComponent& weapon, const WeaponSourceComponent& source,
                         const FixedPosition& place) {
        const auto number = size_t(entity.index);
        if (number >= _shots.size()) _shots.resize(number + 1);
        Shot& shot = _shots[number];
        if (!shot.look) _flying.push_back(number);
        if (shot.entity != entity) shot = Launch(entity, weapon, source);
        shot.tick = tick;
        shot.weapon = weapon;
        shot.position = place.Position;
    });
}

// Advances the match time at which the weapons are drawn, at most to the next tick.
void FlyingWeapons::AdvanceTime() {
    const Fix now = _timer.CurrentTime(), step = _timer.NextStep();
    const Fix passed = step * Fix(double(_clock.UnscaledDeltaTime() * WeaponTicksPerSecond));
    _time = std::max(_time, std::clamp(_time + passed, now, now + step));
}

const FlyingWeapons::Look& FlyingWeapons::LookOf(const WeaponConfig& config) {
    const auto [entry, isNew] = _looks.try_emplace(&config);
    Look& look = entry->second;
    if (!isNew || config.IsCloseWeapon()) return look;
    look.model = &GetScope().Need<Models>().Get(config.prefab);
    look.burns = look.model->FindSpot("lamp");
    const Ref<Object> described = GetScope().Need<Templates>().Find(config.prefab);
    if (const auto trail = described ? described->Get<TrailComponentAuthoring>() : Ref<TrailComponentAuthoring>())
        look = {look.model, look.burns, trail->maxLength, trail->width, trail->color};
    return look;
}

FlyingWeapons::Shot FlyingWeapons::Launch(Entity entity, const WeaponDataComponent& weapon,
                                          const WeaponSourceComponent& source) {
    const Vector3 start = weapon.Start.ToVector3(), way = weapon.End.ToVector3() - start;
    Shot shot = {.entity = entity, .look = &LookOf(*weapon.Config), .firer = source.FromEntity};
    shot.belongsToOtherPlayer = source.PlayerId != 0 && !_match.Read<MatchSetup>().IsSelf(source.PlayerId);
    const Fix flightsPerSecond = WeaponFlight::Progress(weapon, weapon.StartMovingTime + 1);
    if (!Circles(weapon)) shot.pace = 1 / (1 + flightsPerSecond * Fix::PointOne);
    if (weapon.Config->motion_type == MotionType::UP_DOWN || way == Vector3()) {
        shot.roll = float(_random.Int(0, 360));
    } else if (source.Building.Index != -1 && weapon.Generation == 0) {
        shot.muzzleOffset = _buildings.SeenStartOfShot(start) - start;
    }
    if (way != Vector3()) shot.heading = Quaternion::Look(way);
    shot.trail.MaxLength = shot.look->trailLength;
    if (weapon.Config->motion_type == MotionType::PARABOLA)
        shot.trail.ArcAngle = DegreesBetween(WeaponFlight::ControlPoint(weapon).ToVector3() - start, way);
    return shot;
}

Vector3 FlyingWeapons::PositionAt(const Shot& shot, Fix time) const {
    const WeaponDataComponent& weapon = shot.weapon;
    if (Circles(weapon)) {
        const auto* middle = _match.Read<World>().TryGet<LastPositionComponent>(shot.firer);
        if (!middle || weapon.Arrived) return shot.position.ToVector3();
        return WeaponFlight::Circle(weapon, shot.position, middle->Value, time - _timer.CurrentTime()).ToVector3();
    }
    // A weapon that was stopped on its way stays there.
    if (weapon.Arrived && shot.position != weapon.End) return shot.position.ToVector3();
    const Fix progress = std::min(WeaponFlight::Progress(weapon, time), Fix::One);
    return WeaponFlight::PositionAt(weapon, progress).ToVector3() + shot.muzzleOffset * (1 - float(progress));
}

void FlyingWeapons::Show(Shot& shot) {
    const WeaponDataComponent& weapon = shot.weapon;
    const Fix flown = (_time - weapon.StartMovingTime) * shot.pace, time = weapon.StartMovingTime + flown;
    const Vector3 at = PositionAt(shot, time), way = at - PositionAt(shot, time - HeadingInterval);
    if (way != Vector3()) shot.heading = Quaternion::Look(way);

    const Quaternion rotation = Quaternion::FromEuler({0, shot.roll, 0}) * shot.heading;
    const float scale = float(WeaponFlight::Scale(weapon, time));
    _crowd.Add(*shot.look->model, Matrix4::Placed(at, rotation, {scale, scale, scale}),
               {.belongsToOtherPlayer = shot.belongsToOtherPlayer}, "idle", weapon.Arrived ? 0 : float(flown));

    if (shot.look->burns) _lamps.Burn(at, 1);
    if (shot.trail.MaxLength <= 0) return;
    const Matrix4 backwards = Matrix4::Placed(at, rotation * Quaternion::FromEuler({-90, 0, 0}));
    shot.trail.Follow(backwards, _clock.DeltaTime());
    _trails.Add(shot.trail, backwards, shot.look->trailWidth * scale, shot.look->trailColor);
}
