#include "view/units/state_machine.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/app/scene_world.h"
#include "view/test_game.h"

namespace state_machine_test {

bool Open(const std::string&) { return true; }

// The states a, b and x, which record that they were entered.
class StateMachineTest : public testing::Test {
protected:
    StateMachineTest() {
        for (const char state : {'a', 'b', 'x'}) machine.AddState(state, [state](std::string& way) { way += state; });
        machine.InitStateMachine(actor, 'a');
    }

    const std::string& WayAt(double time) {
        machine.Update(actor, entered, time);
        return entered;
    }

    StateMachine<char, std::string> machine;
    StateMachineActor<char> actor;
    std::string entered;
};

TEST_F(StateMachineTest, TakesTheFirstOpenTransitionOnceInAnInterval) {
    machine.AddTransitionByState('a', "closed", 'x', std::not_fn(Open));
    machine.AddTransitionByState('a', "first", 'b', Open);
    machine.AddTransitionByState('a', "second", 'x', Open);
    machine.AddTransitionByState('b', "back", 'a', Open);
    EXPECT_EQ(WayAt(0), "");
    actor.StartRun();
    EXPECT_EQ(WayAt(0), "ab");
    EXPECT_EQ(WayAt(0.48), "ab");
    EXPECT_EQ(WayAt(0.5), "aba");
    actor.UpdateInterval = 2;
    EXPECT_EQ(WayAt(2.48), "aba");
    EXPECT_EQ(WayAt(2.5), "abab");
}

TEST_F(StateMachineTest, GoesOnWhereSomethingIsMissingOrSaidTwice) {
    machine.AddState('a', [](std::string& way) { way += '!'; });
    machine.AddState('q');
    machine.AddTransitionByState('?', "name", 'x', Open);
    machine.AddTransitionByState('a', "name", 'x', nullptr);
    machine.AddTransitionByState('a', "name", 'q', Open);
    machine.AddTransitionByState('q', "name", 'x', Open);
    machine.AddTransitionByState('q', "away", '?', Open);
    machine.InitStateMachine(actor, '?');
    for (int step = 0; step < 3; ++step) machine.UpdateMachineState(actor, entered);
    EXPECT_EQ(entered, "a");
    EXPECT_EQ(actor.GetCurrentState(), '?');

    StateMachineActor<char> nowhere;
    machine.UpdateMachineState(nowhere, entered);
    EXPECT_FALSE(nowhere.GetCurrentState());
}

TEST_F(StateMachineTest, AnEndedActorHandsOverAndEntersItsStateAgain) {
    struct Follower {
        StateMachineActor<int> actor;
    };
    TestGame game;
    World& world = game.app.Get<SceneWorld>().entities;
    const Entity follower = world.Create(Follower());
    actor.LinkActor<Follower>(world, follower);
    actor.StartRun();
    EXPECT_EQ(WayAt(0), "a");
    actor.OnEnd();
    EXPECT_TRUE(world.Get<Follower>(follower).actor.IsRunning());
    EXPECT_EQ(WayAt(1), "a");
    actor.StartRun();
    EXPECT_EQ(WayAt(2), "aa");

    world.Destroy(follower);
    EXPECT_NO_THROW(actor.OnEnd());
}

}  // namespace state_machine_test
