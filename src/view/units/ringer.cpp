#include "view/units/ringer.h"

#include "engine/app/scene_world.h"
#include "engine/model/models.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/message_view.h"

namespace {

constexpr float RingerSpeed = 10;
// A ringer's whole path takes StepsOfItsWay / RingerSpeed seconds, whatever its length.
constexpr int StepsOfItsWay = 200;
constexpr int BuildingDistance = 5;
constexpr Fix RingingDuration = 10;
constexpr double StrokesApart = 2;
constexpr double VanishSeconds = 0.8;

}  // namespace

RingerSystem::RingerSystem(Scope& scene)
    : _scene(scene),
      _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _ways(scene.Need<MatchView>().Read<FlowFields>()),
      _targetIndex(scene.Need<MatchView>().Read<MapController>().GetMapCenter()),
      _models(scene.Need<Models>()),
      _audio(scene.Need<AudioManager>()),
      _walking(scene.Need<WalkerSystem>()),
      _ringers(_world) {
    InitStateMachine();
    scene.Need<EventBus>().Listen<SPAWN_RINGER>(*this, [this](const RingerArg& ringer) { StartRun(ringer.bornCell); });
}

void RingerSystem::InitStateMachine() {
    using enum RingerState;
    _machine.AddState(Walking, [this](Ringer& ringer) { StartWalking(ringer); });
    _machine.AddState(Ringing, [this](Ringer& ringer) { StartRinging(ringer); });
    _machine.AddState(Disappear, [this](Ringer& ringer) {
        ringer.walker.Disappear(_clock.Time());
        ringer.ai.vanishTime = _clock.Time() + VanishSeconds;
    });
    _machine.AddTransitionByState(Walking, "CheckArrived", Ringing,
                                  [this](const Ringer& ringer) { return CheckArrived(ringer); });
    _machine.AddTransitionByState(Ringing, "CheckToLeave", Disappear, [this](const Ringer& ringer) {
        return _timer.CurrentTime() - ringer.ai.ringingStartTime >= RingingDuration;
    });
}

void RingerSystem::StartRun(TileIndex bornCell) {
    Walker walker{.model = &_models.Get("enemy_ringer"), .speed = RingerSpeed};
    walker.SetIndex(bornCell);
    RingerEnemyAI ai{.startIndex = bornCell};
    _machine.InitStateMachine(ai.actor, RingerState::Walking);
    ai.actor.StartRun();
    _world.Create(std::move(walker), std::move(ai));
}

std::vector<Vector3> RingerSystem::Places() {
    std::vector<Vector3> places;
    _ringers.ForEach([&](Entity, const Walker& walker, const RingerEnemyAI&) { places.push_back(walker.position); });
    return places;
}

void RingerSystem::Updated() {
    _ringers.ForEach([&](const Entity entity, Walker& walker, RingerEnemyAI& ai) {
        Ringer ringer = {entity, walker, ai};
        _machine.Update(ai.actor, ringer, _clock.FixedTime());
        const std::optional<RingerState> state = ai.actor.GetCurrentState();
        if (state == RingerState::Ringing) IntroduceOnce();
        if (state == RingerState::Ringing && _clock.Time() >= ai.nextStroke) {
            ai.nextStroke += StrokesApart;
            _audio.Play("sfx_ringer_bell_0", walker.position);
        }
        if (state == RingerState::Disappear && _clock.Time() >= ai.vanishTime) _world.DestroyLater(entity);
    });
}

void RingerSystem::StartWalking(Ringer& ringer) {
    const auto arrive = [this, entity = ringer.entity] {
        if (auto* ai = _world.TryGet<RingerEnemyAI>(entity)) ai->arrived = true;
    };
    _walking.WalkByPath(ringer.walker, _ways.GetFlowFieldPath(ringer.ai.startIndex), StepsOfItsWay, arrive);
}

void RingerSystem::StartRinging(Ringer& ringer) {
    ringer.walker.CancelAllMovement(_clock.Time());
    _walking.LookAtIndex(ringer.walker, _targetIndex);
    ringer.walker.Work(_clock.Time());
    ringer.ai.ringingStartTime = _timer.CurrentTime();
    ringer.ai.nextStroke = _clock.Time();
}

// Explains the first ringer with a message. Waits while a panel would hide the message.
void RingerSystem::IntroduceOnce() {
    if (_isIntroduced || _scene.Need<PanelSystem>().CurrentHasPanelShow()) return;
    _isIntroduced = true;
    MessageView::ShowMessage(_scene, _scene.Need<Localization>().GetLocalizedStr("ringer_rings"));
}

bool RingerSystem::CheckArrived(const Ringer& ringer) const {
    if (ringer.ai.arrived) return true;
    const TileIndex place = MapAlgorithms::GetTileIndexByPosition(ringer.walker.position);
    for (int x = -BuildingDistance; x <= BuildingDistance; ++x) {
        for (int y = -BuildingDistance; y <= BuildingDistance; ++y) {
            const bool isNear = x * x + y * y <= BuildingDistance * BuildingDistance;
            if (isNear && _grid.building.Get(place + TileIndex{x, y}, -1) >= 0) return true;
        }
    }
    return false;
}
