/*
 * Plays clips through ClipPlayer and reads their effect from the panel's height. The player asks a
 * function for the setter of each track's field, and the tweens of the fixture drive it, so time
 * moves only with Frame. Started and finished clips are noted in said, which shows order and
 * repetition.
 */
#include "engine/motion/clip_player.h"

#include "engine/motion/tweens_fixture.h"
#include "support/expected_log.h"

namespace clip_player_test {

using testing::ElementsAre;

class ClipPlayerTest : public TweensTest {
protected:
    // The height runs from 1 to 2 over the whole clip, as curve times are shares of its length.
    // After 0.5 s of a clip of 2 s it is 1.25.
    static Clip Grow(std::string name, float length, bool loop = false) {
        return {.name = std::move(name),
                .length = length,
                .loop = loop,
                .tracks = {{"height", Curve::Straight({{0, 1}, {1, 2}})}},
                .events = {}};
    }
    // The setter and the handlers keep a pointer to the fixture, so the player must not outlive
    // it.
    std::unique_ptr<ClipPlayer> Player(const std::vector<Clip>& clips) {
        auto player = std::make_unique<ClipPlayer>(tweens, clips, [this](const std::string& field) {
            return field == "height" ? ClipPlayer::FieldSetter([this](float height) { panel.place.y = height; })
                                     : nullptr;
        });
        player->OnStarted([this](const std::string& clip) { said.push_back(clip + " started"); });
        player->OnFinished([this](const std::string& clip) { said.push_back(clip + " finished"); });
        return player;
    }
};

TEST_F(ClipPlayerTest, PlaysAClipOnce) {
    // Of two clips with one name the first counts, hence a length of 2 and not 99.
    const auto player = Player({Grow("born", 2), Grow("born", 99)});
    EXPECT_TRUE(player->Has("born"));
    EXPECT_EQ(player->Length("born"), 2);
    EXPECT_EQ(player->Length("die"), 0);
    player->Play("born");
    // An unknown name leaves the running clip alone.
    player->Play("die");
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
    EXPECT_THAT(said, ElementsAre("born started"));
    player->Play("born");  // It is running already.
    Frame(1.5);
    EXPECT_EQ(panel.place.y, 2);
    EXPECT_THAT(said, ElementsAre("born started", "born finished"));
    // A finished clip remains the current one until another takes over, yet Play may start it
    // anew, as the next lines show.
    EXPECT_TRUE(player->IsIn("born"));
    player->Play("born");
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
}

TEST_F(ClipPlayerTest, RestartsStretchesAndLoops) {
    const auto player = Player({Grow("attack", 1), Grow("walk", 1, true)});
    // The second argument of Play is a speed: 1 / 4 makes a clip of one second last for four.
    player->Play("attack", player->Length("attack") / 4);  // The clip takes four seconds at this speed.
    Frame(1);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
    // The second argument of Restart is the place to start from: 0.6 + 0.2 gives 0.8 of the clip.
    // The slow speed of the earlier Play no longer applies.
    player->Restart("attack", 0.6f);
    Frame(0.2);
    EXPECT_FLOAT_EQ(panel.place.y, 1.8f);
    said.clear();
    player->Restart("walk", 0.75f);
    // From 0.75 the loop passes its end and reaches 1.25, which is 0.25 of the next round. No
    // finish is reported for that.
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
    EXPECT_THAT(said, ElementsAre("walk started"));
    // Stop leaves the height where it was but forgets the current clip.
    player->Stop();
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
    EXPECT_FALSE(player->IsIn("walk"));
}

TEST_F(ClipPlayerTest, OneClipLeadsToTheNext) {
    const auto player = Player({Grow("attack", 1), Grow("idle", 1)});
    int attacks = 0;
    // The first finish plays the attack again, although it is still the current clip, and the
    // second one moves on to idle.
    player->OnFinished([&](const std::string&) { player->Play(++attacks < 2 ? "attack" : "idle"); });
    player->Play("attack");
    Frame(1);
    EXPECT_TRUE(player->IsIn("attack"));
    Frame(1);
    EXPECT_TRUE(player->IsIn("idle"));
    Frame(0.5);
    EXPECT_FLOAT_EQ(panel.place.y, 1.5f);
}

TEST_F(ClipPlayerTest, FlagsPlayBesideTheOthers) {
    float glow = 0;
    const Clip marking{.name = "Marking",
                       .length = 1,
                       .loop = true,
                       .unscaled = true,
                       .tracks = {{"glow", Curve::Straight({{0, 0}, {1, 1}})}, {"no such field", {}}},
                       .events = {}};
    const ExpectedLog log("no such field");
    // A track whose field has no setter is logged once, when the player is made, and the clip's
    // other tracks still play.
    ClipPlayer player(tweens, {marking, Grow("idle", 1)}, [&](const std::string& field) -> ClipPlayer::FieldSetter {
        if (field == "glow") return [&](float value) { glow = value; };
        if (field == "height") return [&](float value) { panel.place.y = value; };
        return nullptr;
    });
    EXPECT_EQ(log.Lines().size(), 1u);
    clock.SetScale(0.5f);
    player.SetFlag("Marking", true);
    // A flag without a clip of that name has no effect.
    player.SetFlag("Locking", true);
    player.Play("idle");
    Frame(0.25);
    // Setting a flag that is already set must not start its clip over, or glow would be 0.25
    // below.
    player.SetFlag("Marking", true);
    Frame(0.25);
    // Half a second of real time has passed. The unscaled flag used all of it, and idle only 0.25
    // at half speed.
    EXPECT_FLOAT_EQ(glow, 0.5f);
    EXPECT_FLOAT_EQ(panel.place.y, 1.25f);
    player.SetFlag("Marking", false);
    Frame(0.5);
    // Clearing the flag puts its field back to the start of the curve, while idle plays on.
    EXPECT_EQ(glow, 0);
    EXPECT_FLOAT_EQ(panel.place.y, 1.5f);
}

}  // namespace clip_player_test
