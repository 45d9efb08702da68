#pragma once

#include "engine/base/scope.h"
#include "engine/files/folders.h"
#include "engine/job/job_workers.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// The app that a match needs, with the game's own tables and texts.
struct BenchApp : Scope {
    explicit BenchApp(int workers = 1) {
        Make<JobWorkers>(workers);
        Make<Configurator>().Load(PackedDataFolder() / "Common.json");
        Make<Localization>().Load(PackedDataFolder() / "Localization.json");
    }
};
