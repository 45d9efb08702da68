#include "server/store/caller_turns.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>
#include <vector>

namespace caller_turns_test {

void WorkFor(std::chrono::microseconds time) {
    const auto end = std::chrono::steady_clock::now() + time;
    while (std::chrono::steady_clock::now() < end) {
    }
}

TEST(CallerTurns, ACallerWithManyThreadsHoldsUpOthersByOneTurn) {
    CallerTurns turns;
    std::atomic<int> turnsOfTheFlood = 0;
    std::vector<std::jthread> flood;
    for (int i = 0; i < 16; ++i) {
        flood.emplace_back([&](const std::stop_token& end) {
            while (!end.stop_requested()) {
                turns.Begin("flood");
                WorkFor(std::chrono::microseconds(50));
                ++turnsOfTheFlood;
                turns.End();
            }
        });
    }
    while (turnsOfTheFlood < 100) std::this_thread::yield();

    std::vector<int> waited;
    for (int i = 0; i < 101; ++i) {
        const int before = turnsOfTheFlood;
        turns.Begin("another");
        waited.push_back(turnsOfTheFlood - before);
        turns.End();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    std::ranges::nth_element(waited, waited.begin() + 50);
    EXPECT_LE(waited[50], 2) << "usually: this thread may lose its processor before it begins to wait";
}

}  // namespace caller_turns_test
