#include "view/battle/crowds/crowds.h"

#include <algorithm>

#include "engine/app/frame_events.h"
#include "engine/time/frame_clock.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/map/map_grid.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/battle/shots/soldier_selection.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/effects/selected_object_color.h"
#include "view/map/known_land.h"
#include "view/objects/scene_figures.h"
#include "view/render/lamp_map.h"

namespace {

constexpr Color BurnColor = {150, 0, 0, 1}, PoisonColor = {0, 150, 0, 1};
constexpr float BurnLight = 0.5f;
constexpr float CrowdGroundHeight = 1;

constexpr float TiltPerHeight = 140, MostTilt = 100;  // Degrees. Enemies tilt while a hit throws them through the air.
constexpr float DrowningSeconds = 1.2f, DrowningDepth = 1.4f;
constexpr size_t MostDrowning = 128;

Color WithTint(Color flash, Color tint) {
    return {flash.r + tint.r, flash.g + tint.g, flash.b + tint.b, flash.a + tint.a};
}

}  // namespace

Crowds::Crowds(Scope& scene)
    : _match(scene.Need<MatchView>()),
      _clock(scene.Need<FrameClock>()),
      _looks(scene.Get<HurtEffectEditor>()),
      _selection(scene.Need<SoldierSelection>()),
      _library(scene.Need<VA_AnimationLibrary>()),
      _crowd(scene.Get<SceneFigures>().crowd),
      _lamps(scene.Get<LampMap>()),
      _known(scene.Need<KnownLand>()),
      _enemies(_match),
      _soldiers(_match) {
    _overWater.reserve(MostDrowning);
    _drowning.reserve(MostDrowning);
    scene.Need<EventBus>().Listen<ON_CAMERA_SETTLED>(*this, [this] { Update(); });
}

const UnitFigure* Crowds::FigureOf(Entity entity) const {
    if (size_t(entity.index) >= _figures.size()) return nullptr;
    const UnitFigure& figure = _figures[entity.index];
    return figure.entity == entity && figure.isSeen && _match.Read<World>().Exists(entity) ? &figure : nullptr;
}

const FigureMotion* Crowds::Find(Entity entity) const {
    const UnitFigure* figure = FigureOf(entity);
    return figure ? &figure->motion : nullptr;
}

void Crowds::Update() {
    BeginFrame();
    ShowDrowning();
    ShowEnemies();
    ShowSoldiers();
}

void Crowds::BeginFrame() {
    _isCatchingUp = _ticks.HasJumped(_match.Read<FrameSyncService>());
    _now = _match.Read<GameTimer>().CurrentTime();
    _step = MotionStep::Of(_clock);
}

void Crowds::ShowEnemies() {
    _hurtElites.clear();
    _enemies.ForEach([&](Entity entity, const FixedPosition& place, const UnitAnimation& asked,
                         const EnemyAttackComponent& enemy, const EnemyHideComponentData& hide,
                         const EnemyHitFlyComponent& flight, const EnemyBurnState& burn,
                         const EnemyPoisonState& poison) {
        UnitFigure* figure = hide.Hidden ? nullptr : Advance(entity, enemy.Config->prefab_key, place, asked);
        if (!figure) return;
        const float shake = Flash(*figure, enemy.Health, _looks.enemyHurtColorAdd, _looks.enemyHurtDuration);
        if (shake < 1 && enemy.Config->elite_enemy) NoteHurtElite(*figure, enemy);
        if (burn.Enabled || poison.Enabled)
            figure->colors.add = WithTint(figure->colors.add, burn.Enabled ? BurnColor : PoisonColor);
        if (burn.Enabled) _lamps.Burn(figure->motion.position, BurnLight);
        const bool hasDrowned = enemy.Stuck && place.Position == flight.End;
        const float tilt = flight.IsFlying || hasDrowned ? TiltInFlight(*figure, flight) : 0;
        _crowd.Add(figure->Place(tilt, shake), figure->animator, figure->colors, CrowdGroundHeight);
    });
}

void Crowds::NoteHurtElite(const UnitFigure& figure, const EnemyAttackComponent& enemy) {
    if (_hurtElites.size() >= MostHurtElites) return;
    const float height = _library.Books()[size_t(figure.animator.bookId)].height;
    _hurtElites.push_back(
        {figure.entity, figure.motion.position, height, float(enemy.Health) / float(enemy.Config->health)});
}

void Crowds::ShowSoldiers() {
    _soldiers.ForEach([&](Entity entity, const FixedPosition& place, const UnitAnimation& asked,
                          const SoldierComponentData& soldier) {
        UnitFigure* figure = Advance(entity, soldier.Config->prefab, place, asked);
        if (!figure) return;
        Flash(*figure, soldier.Health, _looks.soldierHurtColorAdd, _looks.soldierHurtDuration);
        figure->colors.team = TeamColorOf(soldier);
        const SelectableComponentData flags = _selection.Of(soldier.SoldierId);
        figure->colors.lerp = SelectedObjectColor(flags.Selected, flags.Motivated, _looks, _clock.UnscaledTime());
        _crowd.Add(figure->Place(), figure->animator, figure->colors, CrowdGroundHeight);
    });
}

void Crowds::ShowDrowning() {
    for (const Drowning& flier : _overWater) {
        if (_drowning.size() < MostDrowning && !_match.Read<World>().Exists(flier.figure.entity))
            _drowning.push_back(flier);
    }
    _overWater.clear();
    std::erase_if(_drowning, [&](const Drowning& one) { return _isCatchingUp || one.seconds >= DrowningSeconds; });
    for (auto& [figure, bottom, tilt, seconds] : _drowning) {
        seconds += _clock.DeltaTime();
        const Vector3 sunk = bottom + Vector3{0, DrowningDepth * (1 - seconds / DrowningSeconds), 0};
        figure.motion.position = Lerp(figure.motion.position, sunk, _step.factor);
        figure.animator.Play(_library, _clock.DeltaTime());
        _crowd.Add(figure.Place(tilt), figure.animator, figure.colors, figure.motion.position.y + DrowningDepth);
    }
}

UnitFigure* Crowds::Advance(Entity entity, const std::string& model, const FixedPosition& place,
                            const UnitAnimation& asked) {
    if (size_t(entity.index) >= _figures.size()) _figures.resize(entity.index + 1);
    UnitFigure& figure = _figures[entity.index];
    const Vector3 position = place.Position.ToVector3();
    if (!_crowd.Sees(position) || _known.Hides(position)) {
        figure.isSeen = false;
        return nullptr;
    }
    if (figure.entity != entity) figure = {.entity = entity, .animator = {.bookId = _library.GetBook(model)}};
    if (!figure.isSeen || _isCatchingUp) figure.Appear(place, asked, _library, _now);
    figure.Follow(place, asked, _library, _now, _step);
    figure.animator.Play(_library, _clock.DeltaTime());
    return &figure;
}

// Starts a flash when the health reaches a new low, and colours the figure. Returns the flash's progress.
float Crowds::Flash(UnitFigure& figure, int health, Color color, float duration) const {
    const auto time = float(_clock.Time());
    figure.hurt.Notice(health, time);
    const float progress = figure.hurt.Progress(time, duration);
    const float strength = HurtEffectComponent::StrengthAt(progress);
    figure.colors.add = {color.r * strength, color.g * strength, color.b * strength, color.a * strength};
    return progress;
}

// Returns the tilt in degrees, and remembers a figure that will drown.
float Crowds::TiltInFlight(const UnitFigure& figure, const EnemyHitFlyComponent& flight) {
    const float tilt = std::clamp((figure.motion.position.y - CrowdGroundHeight) * TiltPerHeight, 0.0f, MostTilt);
    const bool drowns = _match.Read<MapGrid>().GetTerrainByIndex(TileAt(OnGround(flight.End))) == TileType::WATER;
    if (drowns && _overWater.size() < MostDrowning)
        _overWater.push_back({figure, flight.End.ToVector3() - Vector3{0, DrowningDepth, 0}, tilt});
    return tilt;
}

Color Crowds::TeamColorOf(const SoldierComponentData& soldier) const {
    const SoldierDao* record = _match.Read<SoldierModel>().GetSoldierById(soldier.SoldierId);
    return Consts::GetTeamColorByTeamId(record ? record->team_id : -1, soldier.PlayerId, _match.Read<MatchSetup>());
}
