#include "engine/task/event.h"

#include <gmock/gmock.h>

#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/absent_error.h"
#include "support/expected_log.h"

namespace event_test {

using testing::ElementsAre;

TEST(Event, TellsListenersOfEveryAnswerAndWaitersOfTheNext) {
    Event<std::string> answered;
    std::vector<std::string> heard;
    Owner owner;
    answered.Listen(owner, [&](const std::string& answer) { heard.push_back(answer); });
    const Task<std::string> next = answered.Next();
    answered.Raise("yes");
    answered.Raise("no");
    EXPECT_EQ(next.Answer(), "yes");
    owner.EndOwned();
    answered.Raise("maybe");
    EXPECT_THAT(heard, ElementsAre("yes", "no"));
}

TEST(Event, ListenersComeGoAndFailWhileItIsRaised) {
    const ExpectedLog log("A listener failed: no ink");
    std::optional<Event<int>> event(std::in_place);
    std::vector<std::string> heard;
    Owner first, second, third, fourth;
    const auto write = [&](const char* name) { return [&heard, name](int) { heard.emplace_back(name); }; };
    event->Listen(first, [&](int answer) {
        event->Erase(first);
        event->Erase(second);
        event->Listen(fourth, write("fourth"));
        heard.push_back("first " + std::to_string(answer));
        throw std::runtime_error("no ink");
    });
    event->Listen(second, write("second"));
    event->Listen(third, write("third"));
    event->Raise(1);
    EXPECT_THAT(heard, ElementsAre("first 1", "third"));
    heard.clear();
    event->Listen(third, [&](int) { event.reset(); });
    event->Listen(second, write("second"));
    event->Raise(2);
    EXPECT_THAT(heard, ElementsAre("fourth", "second"));
}

TEST(Event, WaitersMayEndItAndAreToldOfItsEnd) {
    std::optional<Event<>> closed(std::in_place);
    const auto end = [](std::optional<Event<>>& event) -> Task<> {
        co_await event->Next();
        event.reset();
    };
    const Task<> ended = end(closed);
    closed->Raise();
    EXPECT_TRUE(ended.Done());
    EXPECT_FALSE(closed);

    closed.emplace();
    const Task<> never = closed->Next();
    closed.reset();
    EXPECT_THROW(never.Answer(), AbsentError);
}

}  // namespace event_test
