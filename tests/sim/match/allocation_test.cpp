#ifndef __SANITIZE_ADDRESS__  // The sanitizer counts allocations itself.

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

#include "sim/core/cues.h"
#include "sim/match/test_match.h"

namespace {
thread_local int64_t allocations = 0;
}

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

// Raises an event and a cue in each tick.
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
    match.Run(10);
    const int64_t before = allocations;
    match.Run(1000);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace

#endif
