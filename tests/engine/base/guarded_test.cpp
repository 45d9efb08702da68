#include "engine/base/guarded.h"

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include <stdexcept>

#include "support/expected_log.h"

namespace guarded_test {

void Fail() { throw std::runtime_error("no wood"); }

TEST(Guarded, ComposesItsHeadingOnlyAfterAFailure) {
    int composed = 0;
    const auto heading = [&] { return "Saw " + std::to_string(++composed); };
    EXPECT_TRUE(Guarded(heading, [] {}));
    const ExpectedLog log("Saw 1: no wood");
    EXPECT_FALSE(Guarded(heading, Fail));
}

// A logged error must fail the running test, because nothing else would show it.
TEST(Guarded, WhatItSurvivesFailsATestUnlessAnnounced) {
    EXPECT_NONFATAL_FAILURE(Guarded("Saw", Fail), "Saw: no wood");
    EXPECT_NONFATAL_FAILURE(ExpectedLog("no stone"), "Never logged: no stone");
}

}  // namespace guarded_test
