#include "engine/event/event_bus.h"

#include <gmock/gmock.h>

#include <optional>
#include <stdexcept>
#include <string>

#include "support/expected_log.h"

namespace event_bus_test {

using testing::ElementsAre;

struct SayArg {
    std::vector<std::string> heard;
};
struct SAY : EventWith<SayArg> {};
struct PING : EventWithout {};

struct Speaker : Owner {
    explicit Speaker(std::string name) : name(std::move(name)) {}
    void ListenTo(EventBus& bus) {
        bus.Listen<SAY>(*this, [this](SayArg& say) { say.heard.push_back(name); });
    }
    std::string name;
};

TEST(EventBus, KeepsPlacesAndReusesTheLastFreed) {
    EventBus bus;
    Speaker a("A"), b("B"), c("C"), d("D"), e("E");
    for (Speaker* speaker : {&a, &b, &c}) speaker->ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("A", "B", "C"));
    bus.Erase<SAY>(b);
    d.ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("A", "D", "C"));
    a.name = "A2";
    a.ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("A2", "D", "C"));

    a.EndOwned();
    d.EndOwned();
    e.ListenTo(bus);  // Takes the place that was freed last.
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("E", "C"));
    a.ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("A2", "E", "C"));

    for (Speaker* speaker : {&a, &c, &e}) bus.Erase<SAY>(*speaker);
    EXPECT_THAT(bus.Ask<SAY>({{"as it was"}}).heard, ElementsAre("as it was"));
    c.ListenTo(bus);
    a.ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("C", "A2"));
}

TEST(EventBus, SurvivesChangesDuringACall) {
    EventBus bus;
    Speaker first("first"), last("last"), newcomer("newcomer");
    std::optional<Speaker> leaving("leaving");
    bus.Listen<SAY>(first, [&](SayArg& say) {
        say.heard.push_back("first");
        const std::string kept = "still here";
        bus.Erase<SAY>(first);  // A running callback is destroyed only after it returns.
        newcomer.ListenTo(bus);
        leaving.reset();
        say.heard.push_back(kept);
    });
    leaving->ListenTo(bus);
    last.ListenTo(bus);
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("first", "still here", "last"));
    EXPECT_THAT(bus.Ask<SAY>().heard, ElementsAre("newcomer", "last"));
}

TEST(EventBus, OthersHearWhenOneFailsAndCallsNest) {
    EventBus bus;
    Owner failing, counting;
    int pings = 0, depth = 0;
    bus.Listen<PING>(failing, [&] {
        if (++depth < 3) bus.Dispatch<PING>();
        throw std::runtime_error("no batteries");
    });
    bus.Listen<PING>(counting, [&] { ++pings; });
    const ExpectedLog log("no batteries");
    bus.Dispatch<PING>();
    EXPECT_EQ(pings, 3);
    ASSERT_EQ(log.Lines().size(), 3u);
    EXPECT_THAT(log.Lines()[0], testing::AllOf(testing::HasSubstr("【Event Dispatch Error】"),
                                               testing::HasSubstr("PING"), testing::HasSubstr("no batteries")));
}

}  // namespace event_bus_test
