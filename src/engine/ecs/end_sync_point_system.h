#pragma once

#include <functional>

#include "engine/containers/ordered_map.h"
#include "engine/ecs/system.h"
#include "engine/time/frame_clock.h"

// Runs work that other systems have registered, on the main thread, after these systems have run.
class EndSyncPointSystem : public System {
public:
    struct WorkInfo {
        std::function<void()> callback;
        double updateDuration = 0;  // The least time between two runs, in unscaled seconds.
        double lastUpdateTime = 0;
    };

    explicit EndSyncPointSystem(const FrameClock& clock) : _clock(clock) {}

    // Registers the caller's work. Throws if the caller has registered some already.
    void AddSyncPointWork(WorkInfo work, const System& caller);
    void RemoveSyncPointWork(const System& caller) { _works.Remove(&caller); }

protected:
    void Updated() override;

private:
    const FrameClock& _clock;
    OrderedMap<const System*, WorkInfo> _works;
};
