#pragma once

#include <optional>

#include "engine/files/folders.h"
#include "engine/job/job_workers.h"
#include "engine/task/main_thread.h"
#include "engine/time/scaled_time.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/remote_server.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match.h"

// The part of an app that a member of a room needs, and his match.
struct RoomMember {
    RoomMember(ScaledTime& clock, const Configurator& tables, const RoomInfo& info, MatchSetup ownSetup,
               const std::filesystem::path& folder)
        : time(clock), setup(std::move(ownSetup)) {
        app.Lend<ScaledTime>(clock);
        app.Make<MainThread>(time);
        app.Make<JobWorkers>(1);
        app.Make<Folders>(Folders{PackedDataFolder(), folder});
        app.Make<Configurator>(tables);
        app.Make<Localization>();
        app.Make<KcpWebServices>(app);
        room.emplace(app, info, setup.localPlayerId);
    }

    // Reports at most twice a second that the member is ready. Returns whether the match has started.
    bool HasLoaded() {
        app.Need<MainThread>().RunQueued();
        if (!room->HasStarted() && time.Seconds() - lastFrame > 0.5) {
            room->ReportLoading(100);
            lastFrame = time.Seconds();
        }
        return room->HasStarted();
    }

    // Runs one tick if its frame has arrived.
    bool RunTick() {
        app.Need<MainThread>().RunQueued();
        const int before = Tick();
        const double now = time.Seconds();
        match->Update(now - lastFrame, 1);
        lastFrame = now;
        return Tick() > before;
    }
    int Tick() const { return match->Need<FrameSyncService>().CurrentFrameIndex(); }

    const ScaledTime& time;
    MatchSetup setup;
    Scope app;
    std::optional<RemoteServer> room;
    std::optional<Match> match;
    double lastFrame = 0;
};
