#include <gtest/gtest.h>

#include "sim/core/cues.h"
#include "sim/match/test_match.h"
#include "support/allocation_counter.h"

namespace allocation_test {

struct Busy : ControllerBasic {
    explicit Busy(Scope& match) : ControllerBasic(match), cues(match.Need<Cues>()) {
        ListenEvent<ON_FIXED_UPDATE>([this](const FixedUpdateArg& update) { now = update.currentTime; });
    }
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override {
        cues.Tell<ON_FIXED_UPDATE>({currentTime, deltaTime});
    }
    Cues& cues;
    Fix now;
};

TEST(Match, ATickAllocatesNothing) {
    TestMatch match;
    match.Add<Busy>();
    match.Start();
    match.Run(500);  // By then, the match has allocated all the memory that it needs.
    const AllocationCounter allocations;
    match.Run(1000);
    EXPECT_EQ(allocations.Count(), 0);
}

}  // namespace allocation_test
