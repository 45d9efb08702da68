/*
 * Runs single tweens frame by frame and checks their values, their callbacks and their handles. A
 * tween belongs to an owner, here mostly the panel, and ends with it. To animates a value in
 * place, Run hands each value to a function, and After makes a delayed call. Callbacks write into
 * said, so its content shows which were made and in what order. Tweens not given an ease use the
 * default one, which is past half way at half time.
 */
#include <optional>
#include <stdexcept>

#include "engine/motion/tweens_fixture.h"
#include "support/expected_log.h"

namespace tweens_test {

using testing::ElementsAre;

TEST_F(TweensTest, StartsWhereTheValueIsWhenItFirstRuns) {
    tweens.To(panel, panel.alpha, 10, 2).Delay(1).Eased(EaseKind::Linear);
    panel.alpha = 2;
    Frame(0.5);
    EXPECT_EQ(panel.alpha, 2);
    // The delay isn't over yet, so this becomes the start: one second into the two it is 6 + 4 / 2
    // = 8.
    panel.alpha = 6;
    Frame(1.5);
    EXPECT_FLOAT_EQ(panel.alpha, 8);
    panel.alpha = 99;  // Other code may write the value between two steps.
    Frame(0.5);
    // The value is computed from the start and the time, so the 99 leaves no trace: 6 + 4 * 0.75 =
    // 9.
    EXPECT_FLOAT_EQ(panel.alpha, 9);
    Frame(7);
    EXPECT_EQ(panel.alpha, 10);
}

TEST_F(TweensTest, PlaysFromTheNextFrame) {
    time.Advance(5);  // A long frame, such as one that loads a scene.
    clock.BeginFrame();
    tweens.To(panel, panel.alpha, 1, 1).Eased(EaseKind::Linear);
    // The tween was made after the frame of 5 seconds began, so that time must not count for it,
    // or it would be over at once.
    tweens.Step();
    EXPECT_EQ(panel.alpha, 0);
    Frame(0.25);
    EXPECT_FLOAT_EQ(panel.alpha, 0.25f);
}

TEST_F(TweensTest, ScaledAndUnscaledTimeRunApart) {
    float scaled = 0, unscaled = 0;
    clock.SetScale(0.1f);
    tweens.To(panel, scaled, 1, 1).Eased(EaseKind::Linear);
    tweens.To(panel, unscaled, 1, 1).Eased(EaseKind::Linear).Unscaled();
    Frame(0.5);
    EXPECT_FLOAT_EQ(scaled, 0.05f);
    EXPECT_FLOAT_EQ(unscaled, 0.5f);
}

TEST_F(TweensTest, EndsInThreeWays) {
    // Each use begins anew with an empty list and stops half way, so one "update" is already there
    // when the test ends the tween.
    const auto start = [&] {
        panel.alpha = 0;
        said.clear();
        const Tween tween = tweens.To(panel, panel.alpha, 1, 1).Eased(EaseKind::Linear);
        tween.OnUpdate(Say("update")).OnComplete(Say("complete")).OnKill(Say("kill"));
        Frame(0.5);
        return tween;
    };
    start().Kill();
    EXPECT_FLOAT_EQ(panel.alpha, 0.5f);
    EXPECT_THAT(said, ElementsAre("update", "kill"));
    start().Complete();
    EXPECT_EQ(panel.alpha, 1);
    // Complete moves the value to the end, which counts as an update, and then reports the
    // completion before the kill.
    EXPECT_THAT(said, ElementsAre("update", "update", "complete", "kill"));
    start().CompleteSilently();
    EXPECT_EQ(panel.alpha, 1);
    // The silent way also lands on the end, but of the callbacks it makes only the kill.
    EXPECT_THAT(said, ElementsAre("update", "kill"));
    const Tween tween = start();
    Frame(0.5);
    EXPECT_THAT(said, ElementsAre("update", "update", "complete", "kill"));
    EXPECT_FALSE(tween.Active());
}

TEST_F(TweensTest, EndsSilentlyWithItsTarget) {
    // The optional lets the test destroy the owner while its tweens are still waiting.
    std::optional<Panel> closing(std::in_place);
    const Tween tween = tweens.To(*closing, closing->alpha, 1, 1).OnComplete(Say("complete")).OnKill(Say("kill"));
    const TweenSequence sequence =
        tweens.Sequence(*closing).Call(Say("call")).Append(tweens.To(panel, panel.alpha, 1, 1));
    closing.reset();
    Frame(2);
    Frame(2);
    // When an owner goes, not even the kill is reported, since callbacks may refer to what is
    // gone.
    EXPECT_THAT(said, ElementsAre());
    EXPECT_FALSE(tween.Active());
    EXPECT_FALSE(sequence.Active());
    EXPECT_EQ(panel.alpha, 0);
}

TEST_F(TweensTest, HandlesOutliveTheirTweens) {
    const Tween old = tweens.To(panel, panel.alpha, 1, 1);
    Frame(1);
    // The old tween has ended, so this one may reuse its memory.
    const Tween next = tweens.To(panel, panel.alpha, 5, 1);
    // None of these may reach the new tween: the delay would hold it back and the kill would end
    // it.
    old.Delay(7).OnKill(Say("old")).Kill();
    EXPECT_TRUE(next.Active());
    Frame(1);
    EXPECT_EQ(panel.alpha, 5);
    // An empty handle takes calls as well and does nothing.
    Tween().Complete();
}

TEST_F(TweensTest, CallbacksMayStartAndEndAnyTween) {
    Tween itself;
    itself = tweens.To(panel, panel.place.x, 1, 1).OnComplete(Say("lost")).OnUpdate([&] {
        // The tween is killed by its own update and its handle is emptied, while that callback is
        // still running.
        itself.Kill();
        itself = {};
    });
    const Tween skipped = tweens.To(panel, panel.place.y, 1, 1).OnComplete(Say("complete"));
    // Complete causes another update, which comes back here; still "complete" is said only once.
    // The handle is copied into the lambda, so it doesn't depend on the local variable.
    skipped.OnUpdate([&, skipped] { skipped.Complete(); });
    tweens.To(panel, panel.place.z, 1, 0.1f).OnComplete([&] {
        tweens.Complete(panel);  // The tween whose callback is running has already ended.
        // So many new tweens during a step are likely to make the storage grow while it is being
        // walked.
        for (int i = 0; i < 1000; ++i) tweens.To(panel, panel.alpha, 1, 1);
        // Even a call without delay waits for the next frame when it is made during a step.
        tweens.After(panel, 0, Say("next frame"));
    });
    Frame(0.5);
    EXPECT_THAT(said, ElementsAre("complete"));
    // x keeps the value of its one update, 0.75 by the default ease at half time; y and z were
    // completed.
    EXPECT_EQ(panel.place, (Vector3{0.75f, 1, 1}));
    Frame(0.5);
    EXPECT_THAT(said, ElementsAre("complete", "next frame"));
}

TEST_F(TweensTest, SurvivesWhatThrows) {
    const ExpectedLog log("out of paint");
    const auto fail = [] { throw std::runtime_error("out of paint"); };
    // A callback that throws is logged, and those registered after it still run.
    tweens.To(panel, panel.alpha, 1, 1).OnComplete(fail).OnComplete(Say("complete")).OnKill(fail).OnKill(Say("kill"));
    const Tween broken = tweens.Run(panel, 0, 1, 9, [&](float) { fail(); }).OnKill(Say("unlocked"));
    Frame(1);
    // Two callbacks and the function of the broken tween failed once each.
    EXPECT_EQ(log.Lines().size(), 3u);
    EXPECT_THAT(said, ElementsAre("complete", "kill", "unlocked"));
    EXPECT_FALSE(broken.Active());  // It ended, because it would fail in every frame.
}

TEST_F(TweensTest, Loops) {
    struct Case {
        int passes;
        Loop loop;
        // At 1.75 the second pass is at 0.75, which gives 0.75 when it restarts and 0.25 when it
        // runs back. An even number of yoyo passes ends at the start.
        float after1_75, end;
    };
    for (const Case& expected :
         {Case{2, Loop::Restart, 0.75f, 1}, Case{2, Loop::Yoyo, 0.25f, 0}, Case{3, Loop::Yoyo, 0.25f, 1}}) {
        panel.alpha = 0;
        const Tween tween =
            tweens.To(panel, panel.alpha, 1, 1).Eased(EaseKind::Linear).Loops(expected.passes, expected.loop);
        EXPECT_EQ(tween.Length(), expected.passes);
        Frame(1.75);
        EXPECT_FLOAT_EQ(panel.alpha, expected.after1_75);
        Frame(expected.passes - 1.75);
        EXPECT_EQ(panel.alpha, expected.end);
        EXPECT_FALSE(tween.Active());
    }
}

TEST_F(TweensTest, AnEndlessTweenCompletesTheRoundThatItIsIn) {
    tweens.To(panel, panel.place.x, 1, 1).Loops(Endless).OnComplete(Say("complete"));
    tweens.To(panel, panel.place.y, 1, 1).Loops(Endless, Loop::Yoyo);
    for (int i = 0; i < 100; ++i) Frame(0.33);
    tweens.Complete(panel);
    // A restarting round ends at 1, and a yoyo round only after the way back, so y is 0 wherever
    // the frames stopped.
    EXPECT_EQ(panel.place, (Vector3{1, 0, 0}));
    EXPECT_THAT(said, ElementsAre("complete"));
}

TEST_F(TweensTest, LandsExactlyUnlessItsCurveEndsElsewhere) {
    // The formula of this ease stops at 999 of 1000, so the last step has to set the target
    // itself.
    tweens.To(panel, panel.alpha, 1000, 1).Eased(EaseKind::InExpo);
    // This curve ends at 0.5 on purpose, so the tween must finish at 5 and not jump to its target
    // of 10.
    tweens.To(panel, panel.place.x, 10, 1).Eased(Curve::Straight({{0, 0}, {0.5f, 2}, {1, 0.5f}}));
    // A tween without duration sets its end and completes as soon as its delay is over.
    tweens.To(panel, panel.place.y, 3, 0).Delay(0.4f).OnComplete(Say("at once"));
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.x, 20);
    EXPECT_EQ(panel.place.y, 3);
    EXPECT_THAT(said, ElementsAre("at once"));
    Frame(0.5);
    EXPECT_EQ(panel.alpha, 1000);
    EXPECT_FLOAT_EQ(panel.place.x, 5);
}

TEST_F(TweensTest, KnowsMoreThanFloats) {
    Quaternion heading = Quaternion::FromEuler({0, 350, 0});
    std::vector<int> counted;
    // The rotation takes the short way through 0: half of the 40 degrees from 350 leads to 10, not
    // back to 190.
    tweens.To(panel, heading, Quaternion::FromEuler({0, 30, 0}), 1).Eased(EaseKind::Linear);
    // Numbers of this size need more digits than a float has, so whole numbers can't be led
    // through one. Half way is -3 + 1'000'000'002.
    tweens.Run(panel, -3, 2'000'000'001, 1, [&](int count) { counted.push_back(count); }).Eased(EaseKind::Linear);
    Frame(0.5);
    EXPECT_NEAR(heading.Euler().y, 10, 1e-3f);
    Frame(0.5);
    EXPECT_NEAR(heading.Euler().y, 30, 1e-3f);
    EXPECT_THAT(counted, ElementsAre(999'999'999, 2'000'000'001));
}

TEST_F(TweensTest, DelayedCallsComeAfterTheTweensOfTheirFrame) {
    const Tween dropped = tweens.After(panel, 1, Say("dropped"));
    const Tween hurried = tweens.After(panel, 1, Say("hurried"));
    tweens.After(panel, 1, Say("call")).Id("hide");
    tweens.After(panel, 2, Say("killed")).Id("hide");
    tweens.To(panel, panel.alpha, 1, 1).OnComplete(Say("tween"));
    // The silent completion drops the call, while Complete makes it at once, before any frame.
    dropped.CompleteSilently();
    hurried.Complete();
    Frame(1);
    // The first call with this id has been made already, so only the one due at 2 is lost.
    tweens.Kill("hide");
    Frame(1);
    // "tween" precedes "call", although the call was requested first and both are due in the same
    // frame.
    EXPECT_THAT(said, ElementsAre("hurried", "tween", "call"));
}

TEST_F(TweensTest, FollowsAPathAtAnEvenSpeed) {
    const auto get = [&] { return panel.place; };
    const auto set = [&](Vector3 place) { panel.place = place; };
    // The way starts at the panel's place and is 1 + 3 units long, so in 4 seconds it runs at one
    // unit a second across both parts.
    tweens.Follow(panel, get, set, {{1, 0, 0}, {1, 0, 3}}, 4);
    Frame(0.5);
    EXPECT_EQ(panel.place, (Vector3{0.5f, 0, 0}));
    Frame(2);
    // After 2.5 seconds 1 unit is used on the first part and 1.5 on the second.
    EXPECT_EQ(panel.place, (Vector3{1, 0, 1.5f}));
    Frame(2);
    EXPECT_EQ(panel.place, (Vector3{1, 0, 3}));

    const Path curve({{0, 0, 0}, {1, 1, 0}, {2, 0, 0}}, PathShape::Curved);
    EXPECT_NEAR(Distance(curve.At(0.5f), {1, 1, 0}), 0, 1e-4f);
    EXPECT_GT(curve.At(0.25f).y, 0.55f);  // Above the straight line.
}

TEST_F(TweensTest, ShakesAndComesToRest) {
    panel.place = {5, 5, 5};
    const auto get = [&] { return panel.place; };
    const auto set = [&](Vector3 place) { panel.place = place; };
    // The strength is given for each axis. It is 0 for x, so x must not move at all.
    tweens.Shake(panel, get, set, {0, 2, 1}, 20, 1);
    float farthest = 0;
    // 59 frames end just before the full second, so the shake is still running in all of them.
    for (int i = 0; i < 59; ++i) {
        Frame(1.0 / 60);
        EXPECT_EQ(panel.place.x, 5);
        EXPECT_LE(std::abs(panel.place.y - 5), 2);
        farthest = std::max(farthest, Distance(panel.place, {5, 5, 5}));
    }
    // A shake that never moved would pass the checks above, so this asks for a visible swing.
    EXPECT_GT(farthest, 0.5f);
    Frame(1);
    EXPECT_EQ(panel.place, (Vector3{5, 5, 5}));
}

}  // namespace tweens_test
