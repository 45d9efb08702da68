#include "engine/task/event.h"

#include <gmock/gmock.h>

#include <optional>
#include <string>

#include "engine/base/absent_error.h"

namespace {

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

TEST(Event, MayEndWhileItIsRaised) {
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

}  // namespace
