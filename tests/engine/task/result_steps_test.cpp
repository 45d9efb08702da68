#include "engine/task/result_steps.h"

#include <gmock/gmock.h>

#include <string>

#include "engine/task/event.h"

namespace result_steps_test {

using Counted = Result<int, std::string>;

Task<Counted> Answering(Counted result) { co_return result; }

TEST(ResultSteps, OnlyTheStepForTheOutcomeStarts) {
    const Owner owner;
    for (const bool succeeds : {true, false}) {
        std::string steps;
        const auto next = [&](int count) { return steps += "next ", Answering(count + 1); };
        const auto recover = [&](const std::string& error) { return steps += error, Answering(0); };
        const auto twice = [](int count) { return 2 * count; };
        const auto loudly = [](const std::string& error) { return error + "!"; };

        Event<Counted> source;
        const auto chain =
            OrElse(owner, MapErr(owner, Map(owner, AndThen(owner, source.Next(), next), twice), loudly), recover);
        EXPECT_EQ(steps, "");
        source.Raise(succeeds ? Counted(1) : Counted::Err("no"));
        EXPECT_EQ(chain.Answer().Data(), succeeds ? 4 : 0);
        EXPECT_EQ(steps, succeeds ? "next " : "no!");
    }
}

}  // namespace result_steps_test
