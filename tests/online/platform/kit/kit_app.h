#pragma once

#include "engine/base/scope.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "engine/routine/routines.h"
#include "engine/time/wall_clock.h"
#include "online/platform/kit/log/log_helper.h"

// The folders and clocks of a device. A test can run several apps on them, one after the other.
struct KitMachine {
    TemporaryFolder folder;
    Folders folders{folder / "data", folder / "kept"};
    ManualTime time;
    ManualWallClock clock{*DateTimeOffset::Parse("2024-05-01T12:00+08:00")};
};

// A small app for tests. Its KitLog is never printed.
struct KitApp : Scope {
    explicit KitApp(KitMachine& machine) {
        Make<MainThread>(machine.time);
        Make<Workers>(Need<MainThread>());
        Make<FrameClock>(machine.time);
        Make<Routines>(*this);
        Make<Folders>(machine.folders);
        Make<Preferences>(machine.folders.persistent / "Preferences.json", Need<MainThread>(), Need<Workers>());
        Lend<WallClock>(machine.clock);
        Get<KitLog>().IsShowLog = false;
    }

    void RunFrame() {
        Need<FrameClock>().BeginFrame();
        Need<MainThread>().RunQueued();
        Need<Routines>().Step();
    }

    std::vector<std::string> Logged(std::string_view keyword = "") { return Need<KitLog>().FindLog(keyword); }
};
