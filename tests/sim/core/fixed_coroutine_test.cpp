#include "sim/core/fixed_coroutine.h"

#include <gtest/gtest.h>

#include "sim/match/test_match.h"

namespace fixed_coroutine_test {

struct FixedCoroutineTest : testing::Test {
    // Writes `name` as a capital letter when the routine is complete.
    FixedCoroutine Named(char name, FixedCoroutine routine) {
        routine.SetOnComplete([this, name] { journal += char(std::toupper(name)); });
        return routine;
    }
    FixedCoroutine Steps(char name, int count) {
        for (; count > 0; --count) {
            journal += name;
            co_await NextTick();
        }
    }
    FixedCoroutine After(FixedCoroutine awaited, char name) {
        co_await awaited;
        journal += name;
    }
    FixedCoroutine Stop(const std::optional<FixedCoroutine>& victim) {
        const std::string local(100, 's');
        routines.StopCoroutine(*victim);
        journal += local.back();
        co_await NextTick();
        journal += '?';
    }

    // Runs some ticks. Returns the letters since the last call, with a dot after each tick.
    std::string Run(int ticks) {
        for (; ticks > 0; --ticks) {
            routines.OnFixedUpdate();
            journal += '.';
        }
        return std::exchange(journal, {});
    }

    TestMatch match;
    FixedCoroutineManager& routines = match.Need<FixedCoroutineManager>();
    std::string journal;
};

TEST_F(FixedCoroutineTest, CompletesInTheTickAfterItsLastWait) {
    const FixedCoroutine routine = Named('a', Steps('a', 3));
    EXPECT_EQ(routine.State(), CoroutineState::Paused);
    routines.StartCoroutine(routine);
    EXPECT_EQ(Run(5), "a.a.a.A..");
    routines.StopCoroutine(routine);
    routines.ResumeCoroutine(routine);
    EXPECT_EQ(routine.State(), CoroutineState::Finished);
    EXPECT_EQ(Run(1), ".");
}

TEST_F(FixedCoroutineTest, APausedOneKeepsItsPlaceAndItsNestedRoutine) {
    const FixedCoroutine outer = routines.StartCoroutine(After(Named('i', Steps('i', 2)), 'o'));
    routines.StartCoroutine(Steps('b', 9));
    EXPECT_EQ(Run(1), "ib.");
    routines.PauseCoroutine(outer);
    EXPECT_EQ(Run(2), "b.b.");
    routines.ResumeCoroutine(outer);
    EXPECT_EQ(Run(3), "ib.Ib.ob.");
}

TEST_F(FixedCoroutineTest, StoppingCompletesTheNestedOneFirst) {
    const FixedCoroutine outer = routines.StartCoroutine(Named('o', After(Named('i', Steps('i', 9)), 'o')));
    EXPECT_EQ(Run(1), "i.");
    routines.StopCoroutine(outer);
    EXPECT_EQ(Run(2), "IO..");
}

TEST_F(FixedCoroutineTest, MayBeStoppedFromWithin) {
    std::optional<FixedCoroutine> victim;
    victim = routines.StartCoroutine(Named('a', Stop(victim)));
    EXPECT_EQ(Run(2), "As..");
    victim = routines.StartCoroutine(Named('o', After(Named('i', Stop(victim)), 'o')));
    EXPECT_EQ(Run(3), "IOs...");
}

TEST_F(FixedCoroutineTest, AwaitsAStartedOneWithoutHurryingIt) {
    const FixedCoroutine started = routines.StartCoroutine(Steps('a', 2));
    routines.StartCoroutine(After(started, 'o'));
    EXPECT_EQ(Run(4), "a.a..o.");
}

}  // namespace fixed_coroutine_test
