#include "sim/match/match.h"

#include "engine/base/guarded.h"
#include "engine/ecs/world.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_health_controller.h"
#include "sim/building/resource_controller.h"
#include "sim/building/tower_rewards.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/core/fixed_coroutine.h"
#include "sim/core/game_timer.h"
#include "sim/data/match_tables.h"
#include "sim/ecs/lockstep_systems.h"
#include "sim/map/map_controller.h"
#include "sim/match/building_requests.h"
#include "sim/match/controller_center.h"
#include "sim/match/exploration.h"
#include "sim/match/in_game_events.h"
#include "sim/match/match_end.h"
#include "sim/match/resource_exchange.h"
#include "sim/match/run_saver.h"
#include "sim/match/summary_model.h"
#include "sim/units/entities_model.h"

namespace {

template <typename Hook, typename... Arguments>
void CallEach(const std::vector<ControllerBasic*>& controllers, Hook hook, Arguments... arguments) {
    for (ControllerBasic* controller : controllers) {
        Guarded(typeid(*controller), [&] { (controller->*hook)(arguments...); });
    }
}

}  // namespace

Match::Match(Scope& app, MatchSetup setup, RoomLink& room, RunSave save)
    : Scope(&app), _record{.setup = setup, .save = save} {
    if (setup.lesson.inLesson) save = {};  // It always begins anew.
    Make<MatchSetup>(ContinueRun(save, std::move(setup)));
    Make<LessonRules>(Need<MatchSetup>().lesson);
    Make<MatchTables>(*this);
    Make<RunSave>(std::move(save));
    Make<EventBus>();
    Make<Cues>();
    Make<GameTimer>(*this);
    Make<DataUtil>(*this);
    Make<SummaryModel>(*this);
    Make<FixedCoroutineManager>(Need<GameTimer>());
    Lend<RoomLink>(room);
    Make<FrameSyncService>(room);
    Make<BattleHistory>();
    Make<Commands>(*this);
    Make<World>(Need<JobWorkers>());
    Make<LockstepSystems>();
    Make<EntitiesModel>(*this);

    // The controllers, in the order of their folders.
    Add<MapController>();
    Add<GameBuffController>();
    Add<ResourceController>();
    Add<BuildingController>();
    Add<BuildingHealthController>();
    Add<TowerRewards>();
    Add<ResourceExchange>();
    Add<ControllerCenter>();
    Add<Exploration>();
    Add<MatchEnd>();
    Add<InGameEvents>();
    Make<BuildingRequests>(*this);

    // A tick calls them in an order of its own.
    _tickOrder = {&Need<BuildingController>(), &Need<BuildingHealthController>(), &Need<MapController>(),
                  &Need<ResourceController>(), &Need<ResourceExchange>(),         &Need<GameBuffController>()};

    const bool keepsRuns = Find<DataCenter>();  // Tests and tools may do without.
    if (keepsRuns && !Need<MatchSetup>().IsRemoteServer() && !Need<LessonRules>().inLesson) Make<RunSaver>(*this);
}

void Match::Start() {
    CallEach(_controllers, &ControllerBasic::OnStart);
    Need<EventBus>().Dispatch<ON_GAME_INITIALIZED>();
    Need<EventBus>().Dispatch<AFTER_GAME_INITIALIZED>();
}

void Match::Update(double realSeconds, int mostTicks) {
    Need<RoomLink>().Update(realSeconds);
    Need<GameTimer>().AddRealTime(realSeconds);
    auto& frames = Need<FrameSyncService>();
    for (int ticks = 0; ticks < mostTicks; ++ticks) {
        std::optional<FrameData> frame = frames.NextFrame();
        if (!frame) break;
        Need<Cues>().SetCatchingUp(frames.IsCatchingFrame());
        Tick(*frame);
        _record.Add(std::move(*frame));
    }
    Need<Cues>().Publish();
}

void Match::Tick(FrameData& frame) {
    auto& commands = Need<Commands>();
    commands.Apply(frame.syncCommands);

    auto& timer = Need<GameTimer>();
    if (!frame.step) frame.step = timer.NextStep();
    const Fix step = *frame.step;
    timer.OnFixedUpdate(step);
    Need<FixedCoroutineManager>().OnFixedUpdate();
    const Fix now = timer.CurrentTime();
    CallEach(_tickOrder, &ControllerBasic::OnUnscaledFixedUpdate, now, step);
    if (step > Fix::Zero) Advance(now, step);

    commands.ApplyRestored();
}

void Match::Advance(Fix now, Fix step) {
    CallEach(_tickOrder, &ControllerBasic::OnFixedUpdate, now, step);
    FixedUpdateArg update = {now, step};
    Need<EventBus>().Dispatch<ON_FIXED_UPDATE>(update);

    auto& systems = Need<LockstepSystems>();
    systems.AfterAllUpdate();
    CallEach(_tickOrder, &ControllerBasic::OnTickEnd);
    systems.OnFixedUpdate(step);
    Need<World>().DestroyWaiting();
}

StateHash Match::Hash() const {
    StateHash hash;
    hash.Shared(Need<GameTimer>().CurrentTime());
    for (const auto& time : Need<DataUtil>().Data().fixed_vals_dic_ser) hash.Shared(time);
    Need<LockstepSystems>().AddToHash(hash);
    for (const ControllerBasic* controller : _controllers) controller->AddToHash(hash);
    return hash;
}

const RunSave& Match::Save() {
    Need<EventBus>().Dispatch<SERIALIZE_MONO_SAVE>();
    return Need<RunSave>();
}

MatchRecord Match::Record() const {
    MatchRecord record = _record;
    record.ownCommands = Need<BattleHistory>().Commands();
    return record;
}
