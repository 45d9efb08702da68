/*
 * Keeps the look of one building in step with its record. Follow compares the record with what was
 * shown last and updates the shape, the work, the phase and the clip, in that order. The order
 * matters because PhaseOf reads the state and the site that FollowWork has just set. The phase
 * decides whether the model shows, the lamps burn and the crew is open, while the construction
 * site is drawn separately.
 */
#include "view/building/building.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/model/models.h"
#include "sim/building/building_controller.h"
#include "sim/match/match_view.h"
#include "view/building/building_discolor_handler.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/render/lamp_map.h"
#include "view/units/town_places.h"

using enum BuildingStateType;

Building::Building(Scope& scene, const BuildingDao& record)
    : SceneObject(scene.Need<FrameClock>(),
                  scene.Need<Models>().Get(scene.Get<BuildingShapes>().Of(record).ModelName())),
      _clock(scene.Need<FrameClock>()),
      _models(scene.Need<Models>()),
      _work(scene.Need<MatchView>().Read<BuildingController>()),
      _shapes(scene.Get<BuildingShapes>()),
      _closingSites(scene.Get<ClosingSites>()),
      _lamps(scene.Get<LampMap>()),
      _looks(scene.Get<HurtEffectEditor>()),
      _tile(record.index),
      _shape(_shapes.Of(record)),
      _ruin(_models.Get(fmt::format("building_damaged_x{}", _shape.Width()))),
      _crew(scene, _tile),
      _effects(scene, _tile, *this),
      _crazyMode(scene.Need<MatchView>(), _tile) {
    if (record.config->building_type == BuildingTypeType::FARM) _farmland.emplace(scene, record);
    if (record.config->building_type == BuildingTypeType::ATTACK) _turret.emplace(scene, _tile, *this);
    SetBelongToSelf(scene.Need<MatchView>().Read<MatchSetup>().IsSelf(record.player_id));
    // These steps keep the order of Follow, but call Enter without MarkChangeTo, so that no
    // effects of a change are played.
    TakeShape(_shape);
    FollowWork(record);
    Enter(PhaseOf(record), record);
    PlayWorkClip(record.working);
    FollowLauncher();
}

void Building::OnAdded() {
    _effects.Play("building_start");
    // For a building that is still to be built, MarkChangeTo plays the completion effect later.
    if (_phase != Phase::Open) return;
    _effects.Play("building_complete");
    PlayAnimationClipByKey("born", true);  // Unscaled, because time runs slowly while the player places buildings.
}

void Building::Follow(const BuildingDao& record) {
    if (const BuildingShape shape = _shapes.Of(record); shape != _shape) TakeShape(shape);
    FollowWork(record);
    if (const Phase phase = PhaseOf(record); phase != _phase) {
        // Must come before Enter, because it checks whether the model is still hidden, and Enter
        // may show it.
        MarkChangeTo(phase);
        Enter(phase, record);
    }
    if (record.working != _isWorking) PlayWorkClip(record.working);

    // Runs in each call, not only on a change. Dust from workers takes precedence over smoke.
    if (record.HasWorker()) {
        _effects.GiveOffDust();
    } else if (record.working && !IsObjHide()) {
        _effects.GiveOffSmoke();
    }
}

void Building::OnRemoved() {
    if (_state != NOT_BUILDING) _effects.Play("building_removed");
    CloseSite();
    _crew.DismissAll();
    _lamps.PutOut(_tile);
}

void Building::DoDiscolor(const BuildingDiscolorInfo& discolor) {
    if (_state == NOT_BUILDING || _state == BUILDING || _state == WAIT_REBUILDING || _state == REBUILDING) return;
    // PulseTint returns early without an overlay, so the overlay has to be set first.
    _overlay = _discolor = discolor.color;
    PulseTint();
    Animator().CompleteTweens();
}

void Building::PulseTint() {
    if (!DoingDiscolor()) return;
    constexpr float HalfTheLight = 0.7071f;
    const double periods = _clock.UnscaledTime() / _looks.buildingExceptionColorChangeDuration;
    // The curve is read at the fraction of the current period. At 2.6 seconds with a period of 2,
    // that is 0.3.
    const float pulse = _looks.buildingCurve.At(float(periods - std::floor(periods))) * _discolor.a;
    const float part = Lerp(HalfTheLight, 1, pulse);
    // Starts from `_discolor` each time, so the dimming does not add up over the frames.
    _overlay = Color{_discolor.r * part, _discolor.g * part, _discolor.b * part};
}

void Building::TakeShape(const BuildingShape& shape) {
    _shape = shape;
    SetModel(_models.Get(shape.ModelName()));
    Place(MiddleOfBuilding(_tile, shape.config->width), shape.Rotation(), shape.Scale());
    // The lamps depend on the model and its place, so a new shape lights them again. During
    // construction the phase is still Planned, and Enter lights them instead.
    if (_phase == Phase::Open) _lamps.Light(_tile, GetModel(), ToWorld());
}

void Building::FollowWork(const BuildingDao& record) {
    const float progress = record.HasWorker() ? float(_work.GetWorkProgress(record)) : 0;
    if (record.building_state != _state) {
        // The site stays when workers begin on it.
        const bool workersBegin = _site && _site->IsScaffoldEmpty() && record.HasWorker();
        // Any other change of state ends the old site, and the next lines start a new one unless
        // the work is finished.
        if (!workersBegin) CloseSite();
        _state = record.building_state;
        if (!_site && _state != BUILD_FINISHED) _site.emplace(_clock, _models, *this, progress);
        _crew.FollowWork(record);
    }
    if (_site) _site->Grow(progress);
}

void Building::CloseSite() {
    // Hands the site over, so that it can be taken down after the building itself is gone. Moving
    // from an optional does not empty it, which is why the reset follows.
    if (_site) _closingSites.TakeDown(std::move(*_site));
    _site.reset();
}

Building::Phase Building::PhaseOf(const BuildingDao& record) const {
    // In any state but these two, an undamaged building stays open, even while it has a site.
    if (!record.damaged && _state != NOT_BUILDING && _state != BUILDING) return Phase::Open;
    // Checked before the damage, so a ruin also rises once its scaffold is full.
    if (_site && _site->IsScaffoldFull()) return Phase::Rising;
    return record.damaged ? Phase::Ruin : Phase::Planned;
}

void Building::Enter(Phase phase, const BuildingDao& record) {
    // Needs the old phase, so it must run before `_phase` is overwritten.
    if (_phase == Phase::Open) _crew.Close();
    _phase = phase;
    phase == Phase::Open ? _lamps.Light(_tile, GetModel(), ToWorld()) : _lamps.PutOut(_tile);
    if (phase == Phase::Planned || phase == Phase::Ruin) return HideObject(true);
    ShowObject();
    if (phase == Phase::Open) _crew.Open(record, GetModel());
}

void Building::MarkChangeTo(Phase phase) {
    if (phase == Phase::Ruin) return _effects.Play("building_collapsed");
    // Only a hidden model is born. From Planned to Rising the clip plays, but from Rising to Open
    // it does not play again.
    if (IsObjHide()) PlayAnimationClipByKey("building_born");
    if (phase == Phase::Open) _effects.Play("building_complete");
}

void Building::PlayWorkClip(bool working) {
    _isWorking = working;
    const Clip* clip = working ? GetModel().FindClip("work") : nullptr;
    // A model without a work clip idles while it works. With neither clip, the animation stops.
    if (!clip) clip = GetModel().FindClip("idle");
    const double from = _tile.x + _tile.y;  // Shifted, so that buildings do not move in step.
    clip ? Animator().PlayClip(*clip, 1, from) : StopAnimationPlay();
}

Box Building::Collider() const {
    constexpr float LeastHeight = 0.5f;  // For sites and ruins.
    const float height = IsObjHide() ? LeastHeight : Height();
    const float width = float(_shape.Width()) * _shape.Scale();
    return {Position() + Vector3{0, height / 2, 0}, {}, {width, height, width}};
}

void Building::FollowLauncher() {
    if (_turret) _turret->Follow();
}

std::optional<Vector3> Building::FindMuzzle() {
    FollowLauncher();  // The tower may have aimed in this very tick.
    return _turret ? _turret->Muzzle() : std::nullopt;
}

void Building::Draw(ObjectCrowd& crowd) const {
    if (_turret && !IsObjHide()) {
        crowd.AddPosed(_turret->PosedModel(), TweenedToWorld(), Look(), _turret->Parts());
    } else {
        SceneObject::Draw(crowd);
    }
    // Stands in for the building's own model, which Enter has hidden. During rebuilding, the ruin
    // and the site are drawn together.
    if (_phase == Phase::Ruin) crowd.Add(_ruin, ToWorld(), Look());
    if (_site) _site->Draw(crowd);
}

void Building::DrawFields(ObjectCrowd& crowd) const {
    // Only farms have farmland, and it shows only while the farm is open and visible.
    if (_farmland && _phase == Phase::Open && !IsObjHide()) _farmland->Draw(crowd, Look());
}
