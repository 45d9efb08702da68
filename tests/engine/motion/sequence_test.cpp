/*
 * Builds sequences from tweens, pauses and calls, moves the clock with Frame and reads the panel
 * in between. Append puts a part at the end, Join starts it together with the part appended
 * before, and Insert takes a time of its own. A sequence can itself be a part of another one. The
 * helpers make linear tweens, so every expected value is a simple share of the way.
 */
#include "engine/motion/tweens_fixture.h"

namespace sequence_test {

using testing::ElementsAre;

class SequenceTest : public TweensTest {
protected:
    Tween Fade(float to, float seconds) { return tweens.To(panel, panel.alpha, to, seconds).Eased(EaseKind::Linear); }
    Tween Slide(float to, float seconds) {
        return tweens.To(panel, panel.place.x, to, seconds).Eased(EaseKind::Linear);
    }
};

TEST_F(SequenceTest, PlaysItsTweensOneAfterTheOtherAndTogether) {
    const TweenSequence sequence = tweens.Sequence(panel);
    // The pause fills 0 to 1, the fade 1 to 2 and the joined slide 1 to 3. The empty tween adds
    // nothing, so the call falls at 3.
    sequence.Interval(1).Append(Fade(1, 1)).Join(Slide(10, 2)).Append(Tween()).Call(Say("slid"));
    // The length is 3 at this point, so the fade runs from 2.5 to 3.5. The slide is appended
    // there, waits until 4 and ends at 5.
    sequence.Insert(sequence.Length() - 0.5f, Fade(0, 1)).Append(Slide(0, 1).Delay(0.5f)).Call(Say("back"));
    sequence.OnComplete(Say("complete"));
    EXPECT_FLOAT_EQ(sequence.Length(), 5);

    const struct {
        double time;
        float alpha, x;
    } moments[] = {{0.5, 0, 0}, {1.5, 0.5f, 2.5f}, {2.25, 1, 6.25f}, {3, 0.5f, 10}, {3.75, 0, 10}, {4.5, 0, 5}};
    double now = 0;
    for (const auto& [moment, alpha, x] : moments) {
        // The moments count from the start, but Frame wants the time since the last one.
        Frame(moment - std::exchange(now, moment));
        EXPECT_FLOAT_EQ(panel.alpha, alpha) << moment;
        EXPECT_FLOAT_EQ(panel.place.x, x) << moment;
    }
    EXPECT_THAT(said, ElementsAre("slid"));
    Frame(0.5);
    EXPECT_EQ(panel.place.x, 0);
    EXPECT_THAT(said, ElementsAre("slid", "back", "complete"));
}

TEST_F(SequenceTest, LosesNothingInALongFrame) {
    const TweenSequence pulse = tweens.Sequence(panel);
    pulse.Append(Fade(1, 1)).Call(Say("full")).Loops(3);
    tweens.Sequence(panel).Append(Slide(5, 1)).Append(pulse).Append(Slide(6, 1).OnComplete(Say("there")));
    // One frame covers all five seconds and must still make every call of the three passes in
    // order.
    Frame(60);
    EXPECT_THAT(said, ElementsAre("full", "full", "full", "there"));
    EXPECT_EQ(panel.alpha, 1);
    EXPECT_EQ(panel.place.x, 6);
}

TEST_F(SequenceTest, EachPassBeginsWithTheSamePicture) {
    // A pass lasts 3 seconds: a delay of 1, the slide and the fade. The first call is made at its
    // very start.
    tweens.Sequence(panel).Call(Say("press")).Append(Slide(10, 1).Delay(1)).Append(Fade(1, 1)).Loops(Endless);
    Frame(2.5);
    EXPECT_EQ(panel.place.x, 10);
    EXPECT_FLOAT_EQ(panel.alpha, 0.5f);
    // This is 0.5 into the second pass. Both values are back at their first state, although the
    // slide is still waiting.
    Frame(1);
    EXPECT_EQ(panel.place.x, 0);
    EXPECT_EQ(panel.alpha, 0);
    Frame(1);
    // At 1.5 into the pass the slide is half way again, from 0 and not from 10.
    EXPECT_FLOAT_EQ(panel.place.x, 5);
    EXPECT_THAT(said, ElementsAre("press", "press"));
}

TEST_F(SequenceTest, RunsBackAndForth) {
    tweens.Sequence(panel).Append(Slide(1, 1)).Append(Slide(3, 1)).Call(Say("there")).Loops(3, Loop::Yoyo);
    std::vector<float> places;
    for (int i = 0; i < 6; ++i) {
        Frame(i == 0 ? 0.5 : 1);
        places.push_back(panel.place.x);
    }
    // The frames end at 0.5, 1.5, 2.5 and so on. The second pass runs backwards, so 2.5 shows the
    // picture of 1.5, and 3.5 that of 0.5.
    EXPECT_THAT(places, ElementsAre(0.5f, 2, 2, 0.5f, 0.5f, 2));
    Frame(1);
    EXPECT_EQ(panel.place.x, 3);
    // There are three passes but two calls, as the one that runs back makes none.
    EXPECT_THAT(said, ElementsAre("there", "there"));
}

TEST_F(SequenceTest, CompletesInOrderAlsoWhenAPartIsEndless) {
    const auto start = [&] {
        // The second use begins from the same values as the first; said isn't cleared and collects
        // both.
        panel.alpha = panel.place.x = 0;
        const TweenSequence sequence = tweens.Sequence(panel);
        sequence.Append(Fade(1, 1)).Append(Fade(0.5f, 1)).Call(Say("call"));
        sequence.Append(Slide(8, 1).Loops(Endless, Loop::Yoyo)).Join(Fade(2, 1)).OnKill(Say("kill"));
        Frame(0.5);
        return sequence;
    };
    start().Complete();
    EXPECT_EQ(panel.alpha, 2);
    // An endless slide can't be played to its end. It closes its round there and back, which
    // leaves it where it began.
    EXPECT_EQ(panel.place.x, 0);
    EXPECT_THAT(said, ElementsAre("call", "kill"));
    start().CompleteSilently();
    EXPECT_EQ(panel.alpha, 2);
    // The silent way reaches the same values but leaves out the call; only the kill is reported.
    EXPECT_THAT(said, ElementsAre("call", "kill", "kill"));
}

TEST_F(SequenceTest, GoesOnWithoutAPartThatWasKilled) {
    Panel other;
    const Tween fade = tweens.To(other, other.alpha, 1, 1).Eased(EaseKind::Linear).OnKill(Say("kill"));
    const TweenSequence sequence = tweens.Sequence(panel).Append(fade).Append(Slide(1, 1));
    Frame(0.5);
    // This ends the fade alone, because the sequence belongs to the panel. The fade's second stays
    // in the timeline, so the slide still starts at 1.
    tweens.Kill(other);
    Frame(1);
    EXPECT_FLOAT_EQ(other.alpha, 0.5f);
    EXPECT_FLOAT_EQ(panel.place.x, 0.5f);
    sequence.Kill();
    Frame(1);
    EXPECT_FLOAT_EQ(panel.place.x, 0.5f);
    EXPECT_THAT(said, ElementsAre("kill"));
}

TEST_F(SequenceTest, MayBeKilledAndExtendedByItsOwnCalls) {
    TweenSequence sequence = tweens.Sequence(panel);
    // The call at 0 extends the sequence that is running it. The fade then fills one second, after
    // which the second call kills the sequence before "lost" is reached.
    sequence.Call([&] { sequence.Append(Fade(1, 1)).Call([&] { sequence.Kill(); }).Call(Say("lost")); });
    Frame(0.5);
    EXPECT_TRUE(sequence.Active());
    Frame(0.5);
    EXPECT_FALSE(sequence.Active());
    EXPECT_EQ(panel.alpha, 1);
    EXPECT_THAT(said, ElementsAre());
}

TEST_F(SequenceTest, FollowsOneClock) {
    const TweenSequence sequence = tweens.Sequence(panel).Append(Slide(1, 1));
    // The clock of the sequence applies to its parts: the slide was made for scaled time and would
    // otherwise stand at 0.05.
    sequence.Unscaled();
    clock.SetScale(0.1f);
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.x, 0.5f);
}

}  // namespace sequence_test
