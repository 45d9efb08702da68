#pragma once

#include <gtest/gtest.h>

#include "engine/app/app.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

// Replays the record of the match. It must reach the same state.
inline void ExpectRecordToReplay(App& app, const Match& match) {
    const MatchRecord record = MatchRecord::FromText(match.Record().ToText());
    LocalServer server(record);
    Match again(app, record.setup, server, record.save);
    again.Start();
    while (server.IsPlayBack()) again.Update(0.1);
    EXPECT_EQ(again.Hash().FullValue(), match.Hash().FullValue());
}
