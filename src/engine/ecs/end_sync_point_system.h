#pragma once

#include <functional>

#include "engine/containers/ordered_map.h"
#include "engine/ecs/system.h"
#include "engine/time/frame_clock.h"

// Runs on the main thread, behind all other systems of a frame, what they have registered with it: work that takes
// what their parallel passes left and plays sounds, shows effects, removes entities.
class EndSyncPointSystem : public System {
public:
    struct WorkInfo {
        std::function<void()> callback;
        double updateDuration = 0;  // Unscaled seconds that pass between two runs, at least.
        double lastUpdateTime = 0;
    };

    explicit EndSyncPointSystem(const FrameClock& clock) : _clock(clock) {}

    // One work a system, usually while the system runs. They run in the order of an OrderedMap. One that fails is
    // logged; the others still run.
    void AddSyncPointWork(WorkInfo work, const System& caller);
    void RemoveSyncPointWork(const System& caller) { _works.Remove(&caller); }

protected:
    void Updated() override;

private:
    const FrameClock& _clock;
    OrderedMap<const System*, WorkInfo> _works;
};
