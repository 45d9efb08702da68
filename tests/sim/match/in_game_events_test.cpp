#include "sim/match/in_game_events.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"

namespace in_game_events_test {

using Events = std::vector<std::pair<std::string, std::string>>;

Events EventsOf(const MatchSetup& setup) {
    SmallTown town({}, setup);
    town.Put(SmallTownTables::Tower, {4, 0});
    town.Run(1);
    Events events;
    EventBus analytics;
    Owner listener;
    analytics.Listen<TRACK_IN_GAME_EVENT>(listener, [&](const TrackInGameEventArg& event) {
        EXPECT_EQ(event.properties.map_seed, setup.seed);
        events.emplace_back(event.EventKey, event.Args);
    });
    town.Need<Cues>().RaiseOn(analytics);
    return events;
}

TEST(InGameEvents, TellTheAnalyticsOfMatchesButNotOfLessons) {
    const Events events = EventsOf({.seed = 4});
    EXPECT_THAT(events, testing::Contains(std::pair<std::string, std::string>(
                            "battle_event", R"({"reason":"game_start","soldier_list":[]})")));
    EXPECT_THAT(events.back(), testing::Pair("build_finished", testing::HasSubstr(R"("building_id":7,)")));
    EXPECT_THAT(EventsOf({.seed = 4, .lesson = {.inLesson = true}}), testing::IsEmpty());
}

}  // namespace in_game_events_test
