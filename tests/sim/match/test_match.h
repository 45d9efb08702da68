#pragma once

#include "engine/job/job_workers.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

// The app that a match needs.
struct TestApp : Scope {
    explicit TestApp(int workers = 1, const Configurator& tables = {}) {
        Make<JobWorkers>(workers);
        Make<Configurator>(tables);
        // One empty table is enough for the Configurator to count as loaded.
        if (tables.LoadingProgressPercent() == 0) Need<Configurator>().Set<Parameters>({});
        Make<Localization>();
    }
};

struct AloneInApp {
    explicit AloneInApp(const MatchRecord& record = {}, const Configurator& tables = {}, int workers = 1)
        : app(workers, tables), server(record) {}
    TestApp app;
    LocalServer server;
};

// A match on a LocalServer. Add controllers before Start.
struct TestMatch : AloneInApp, Match {
    explicit TestMatch(MatchSetup setup = {}, RunSave save = {}, const Configurator& tables = {}, int workers = 1)
        : AloneInApp({}, tables, workers), Match(app, std::move(setup), server, std::move(save)) {}
    explicit TestMatch(const MatchRecord& record) : AloneInApp(record), Match(app, record.setup, server, record.save) {}

    void Run(int ticks) {
        for (int tick = 0; tick < ticks; ++tick) Update(0.1);
    }
};
