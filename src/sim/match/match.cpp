#include "sim/match/match.h"

#include "sim/core/commands.h"
#include "sim/core/cues.h"
#include "sim/core/fixed_coroutine.h"
#include "sim/core/game_timer.h"
#include "sim/core/guarded.h"

Match::Match(MatchSetup setup, RoomLink& room, RunSave save) {
    Make<MatchSetup>(std::move(setup));
    Make<LessonRules>(Need<MatchSetup>().lesson);
    Make<DataCenter>(std::move(save));
    Make<EventBus>();
    Make<Cues>();
    Make<GameTimer>(*this);
    Make<FixedCoroutineManager>();
    Make<FrameSyncService>(room);
    Make<Commands>(*this);

    // The controllers, folder by folder: Add<MapController>();

    // The order in which a tick calls them is a rule of its own: _tickOrder = {&Need<BuildingController>(), ...};
}

void Match::Start() {
    for (ControllerBasic* controller : _controllers)
        Guarded("The start of a controller", [&] { controller->OnStart(); });
    Need<EventBus>().Dispatch<ON_GAME_INITIALIZED>();
    Need<EventBus>().Dispatch<AFTER_GAME_INITIALIZED>();
}

void Match::Update(double realSeconds, int mostTicks) {
    auto& frames = Need<FrameSyncService>();
    frames.Update(realSeconds);
    Need<GameTimer>().AddRealTime(realSeconds);
    for (int ticks = 0; ticks < mostTicks; ++ticks) {
        std::optional<FrameData> frame = frames.NextFrame();
        if (!frame) break;
        Need<Cues>().SetCatchingUp(frames.IsCatchingFrame());
        Tick(*frame);
    }
    Need<Cues>().Publish();
}

void Match::Tick(FrameData& frame) {
    Need<Commands>().Apply(frame.syncCommands);

    auto& timer = Need<GameTimer>();
    if (!frame.step) frame.step = timer.NextStep();
    timer.OnFixedUpdate(*frame.step);
    Need<FixedCoroutineManager>().OnFixedUpdate();

    const Fix now = timer.CurrentTime();
    for (ControllerBasic* controller : _tickOrder) controller->OnUnscaledFixedUpdate(now, *frame.step);
    if (*frame.step > Fix::Zero) Advance(now, *frame.step);
}

void Match::Advance(Fix now, Fix step) {
    for (ControllerBasic* controller : _tickOrder) {
        Guarded("A controller's update", [&] { controller->OnFixedUpdate(now, step); });
    }
    FixedUpdateArg update = {now, step};
    Need<EventBus>().Dispatch<ON_FIXED_UPDATE>(update);
    for (ControllerBasic* controller : _tickOrder) controller->OnTickEnd();
}

StateHash Match::Hash() const {
    StateHash hash;
    hash.Shared(Need<GameTimer>().CurrentTime());
    for (const ControllerBasic* controller : _controllers) controller->AddToHash(hash);
    return hash;
}
