#include "view/units/state_machine.h"

#include <gtest/gtest.h>

#include <string>

namespace state_machine_test {

TEST(StateMachine, TakesTheFirstOpenTransitionOnceInAnInterval) {
    StateMachine<char, std::string> machine;
    for (const char state : {'a', 'b', 'c', 'x'}) machine.AddState(state, [state](std::string& way) { way += state; });
    const auto open = [](const std::string&) { return true; };
    machine.AddTransitionByState('a', 'x', std::not_fn(open));
    machine.AddTransitionByState('a', 'b', open);
    machine.AddTransitionByState('a', 'x', open);
    machine.AddTransitionByState('b', 'c', open);

    StateMachineActor<char> actor = {'a'};
    std::string way;
    const std::pair<double, const char*> Steps[] = {{0, "ab"}, {0.49, "ab"}, {0.5, "abc"}, {9, "abc"}};
    for (const auto& [time, entered] : Steps) {
        machine.UpdateMachineState(actor, way, time);
        EXPECT_EQ(way, entered) << time;
    }
}

}  // namespace state_machine_test
