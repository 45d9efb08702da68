/*
 * Keeps one work for each system and runs its callback through Guarded once updateDuration has
 * passed since the last run.
 */
#include "engine/ecs/end_sync_point_system.h"

#include <stdexcept>

#include "engine/base/guarded.h"

void EndSyncPointSystem::AddSyncPointWork(WorkInfo work, const System& caller) {
    if (!_works.TryAdd(&caller, std::move(work))) throw std::logic_error("the system has registered a work already");
}

void EndSyncPointSystem::Updated() {
    const double time = _clock.FixedUnscaledTime();
    for (auto& [system, work] : _works) {
        if (time - work.lastUpdateTime < work.updateDuration) continue;
        // Set before the call, since the work may be gone afterwards. Runs that were missed are
        // not made up.
        work.lastUpdateTime = time;
        const System& caller = *system;
        const auto callback = work.callback;  // A copy, because the work may remove itself.
        if (callback) Guarded(typeid(caller), callback);
    }
}
