#include "sim/match/match.h"

#include <gmock/gmock.h>

#include <fstream>
#include <set>

#include "engine/ecs/query.h"
#include "engine/files/temporary_folder.h"
#include "engine/record/json.h"
#include "sim/commands/random_commands.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/match/test_room.h"
#include "support/expected_log.h"

namespace match_test {

using testing::ElementsAre;

struct TownDao {
    int64_t sum = 0;
    RECORD(TownDao, sum)
};

struct TownModel : ModelBasic<TownDao> {
    explicit TownModel(Scope& match) : ModelBasic(match, "save.json", "test_town") {}
    void Mix(int64_t value) {
        _dao.sum = _dao.sum * 31 + value;
        MarkDirtyData();
    }
};

// A controller whose state is a checksum of the ticks and commands that it gets.
class Town : public ControllerBasic {
public:
    explicit Town(Scope& match) : ControllerBasic(match), _model(match) {
        ForEachCommand([&]<typename Command>(Command) {
            if (int(Command::Id) >= 3000 || match.Need<Commands>().IsHandled(Command::Id)) return;
            match.Need<Commands>().Handle<Command>([this](const Command& command) {
                StateHash hash;
                hash.Shared(command);
                _model.Mix(hash.SharedValue());
            });
        });
    }
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override { _model.Mix(currentTime.Raw() ^ deltaTime.Raw()); }
    void AddToHash(StateHash& hash) const override { hash.Shared(_model.Data()); }

private:
    TownModel _model;
};

// Runs the match, and meanwhile sends some commands, changes the speed and pauses for a while.
void Play(TestMatch& match, int ticks, int ticksPerUpdate) {
    auto& timer = match.Need<GameTimer>();
    for (int tick = 0; tick < ticks; tick += ticksPerUpdate) {
        if (tick == 20) timer.SetTimeScale(3);
        if (tick == 40) timer.Pause();
        if (tick == 60) timer.Resume();
        if (tick % 40 == 0) match.Need<Commands>().Send(HitBuilding{.damage = tick});
        match.Run(ticksPerUpdate);
    }
}

TEST(Match, TheSameFromItsRecord) {
    TestMatch match({.seed = 5});
    match.Add<Town>();
    match.Start();
    Play(match, 200, 1);
    const MatchRecord record = MatchRecord::FromText(match.Record().ToText());
    EXPECT_LT(record.frames.size(), 12u);  // Only frames in which something changed.
    EXPECT_EQ(record.seconds, int(match.Need<GameTimer>().CurrentTime())) << "though it was paused";

    TestMatch again(record);
    again.Add<Town>();
    again.Start();
    again.Need<GameTimer>().Pause();  // Playing a record ignores this pause.
    again.Need<Commands>().Send(HitBuilding{.damage = 1});
    while (again.server.IsPlayBack()) again.Run(1);
    EXPECT_EQ(again.Hash().FullValue(), match.Hash().FullValue());

    again.Need<GameTimer>().Resume();
    again.Need<GameTimer>().SetTimeScale(3);
    again.Run(10);
    match.Run(10);
    EXPECT_EQ(again.Hash().FullValue(), match.Hash().FullValue());  // The match continues from the same state.
}

TEST(Match, RefusesABrokenRecord) {
    EXPECT_ANY_THROW(MatchRecord::FromText("nonsense"));
    EXPECT_ANY_THROW(MatchRecord::FromText(MatchRecord{.frameCount = 5}.ToText()));
    for (const Fix step : {Fix(-1), Fix(11), Fix::MaxValue})
        EXPECT_ANY_THROW(MatchRecord::FromText(MatchRecord{.frames = {{0, {}, step}}, .frameCount = 1}.ToText()));
}

// With these records, a single tick would take minutes.
TEST(Match, RefusesARecordWithTooMuchForOneTick) {
    const auto expect = [](bool isPlayable, const MatchRecord& record) {
        if (isPlayable) {
            EXPECT_NO_THROW(MatchRecord::FromText(record.ToText()));
        } else {
            EXPECT_ANY_THROW(MatchRecord::FromText(record.ToText()));
        }
    };
    for (const size_t count : {100, 100'000}) {
        const bool isPlayable = count == 100;
        expect(isPlayable, {.frames = {{0, std::vector<SyncCommand>(count), Fix(0)}}, .frameCount = 1});
        expect(isPlayable, {.ownCommands = std::vector<SavingMessageInfo>(count)});
        expect(isPlayable, {.setup = {.players = std::vector<LocalPlayerInfo>(count)}});
        expect(isPlayable, {.setup = {.randomBuffs = std::vector<int>(count)}});
        expect(isPlayable, {.setup = {.endlessBuffs = std::vector<EndlessBuffData>(count)}});
    }
    expect(false, {.frames = {{0, {{SyncMessage::AddBuildingList, std::vector<uint8_t>(1'000'000)}}, Fix(0)}},
                   .frameCount = 1});
    expect(false, {.setup = {.players = std::vector<LocalPlayerInfo>(100), .randomBuffs = std::vector<int>(100)}});
}

TEST(Match, GoesOnFromItsSave) {
    TestMatch match;
    match.Add<Town>();
    match.Start();
    match.Run(50);
    const RunSave save = match.Save();
    match.Run(50);

    TestMatch resumed({}, save);
    resumed.Add<Town>();
    resumed.Start();
    EXPECT_NE(resumed.Hash().SharedValue(), match.Hash().SharedValue());
    resumed.Run(50);
    EXPECT_EQ(resumed.Hash().SharedValue(), match.Hash().SharedValue());
    EXPECT_NEAR(resumed.Record().seconds, 5, 1) << "what came before is not in its record";
}

TEST(Match, KeepsRealTimeAloneAndCatchesUpWithOthers) {
    TestMatch slow;
    slow.Start();
    const auto ticks = [&] { return slow.Need<FrameSyncService>().CurrentFrameIndex() + 1; };
    for (int frame = 0; frame < 100; ++frame) slow.Update(0.15);
    EXPECT_NEAR(ticks(), 150, 1);
    const int before = ticks();
    slow.Update(60);  // The match does not catch up after a long wait.
    slow.Update(0);
    EXPECT_EQ(ticks(), before + 3);

    TestRoom room(GameMode::Cooperation, 1);
    auto& frames = room.Of(1).Need<FrameSyncService>();
    for (int index = 0; index < 25; ++index) frames.ReceiveFrame({index});
    room.Of(1).Update(0);
    EXPECT_EQ(frames.CurrentFrameIndex(), 19);
    room.Of(1).Update(0);
    EXPECT_EQ(frames.CurrentFrameIndex(), 24);
}

TEST(Match, ARejoiningPlayerFindsHisTownAgain) {
    const TemporaryFolder folder;
    const auto file = folder / "BattleSave/localFrameData";
    const auto start = [&](TestMatch& match) {
        match.Add<Town>();
        match.Need<BattleHistory>().Open(file);
        match.Start();
    };
    const auto play = [](TestMatch& match, const std::string& key) {
        for (int tick = 0; tick < 20; ++tick) {
            match.Run(1);
            if (tick % 7 == 0) match.Need<Commands>().Send(HitBuilding{.damage = key[0]});
        }
    };
    const MatchSetup setup{.mode = GameMode::Battle};

    TestMatch match(setup);
    start(match);
    play(match, "first");
    std::ofstream(file, std::ios::app) << R"({"FrameIndex":12,"Mess)";  // The app ended here.

    TestMatch rejoined(match.Record());
    start(rejoined);
    rejoined.Run(20);
    EXPECT_EQ(rejoined.Hash().FullValue(), match.Hash().FullValue());
    play(rejoined, "second");

    TestMatch again(rejoined.Record());
    start(again);
    again.Run(40);
    EXPECT_EQ(again.Hash().FullValue(), rejoined.Hash().FullValue());
}

TEST(Match, TheSameWithAnyNumberOfWorkers) {
    // Changes entities on all workers, and collects values from them in `told`.
    struct Walkers : ControllerBasic {
        explicit Walkers(Scope& match) : ControllerBasic(match), query(match.Need<World>()) {
            match.Need<World>().CreateMany(1000, Fix(1));
        }
        void OnFixedUpdate(Fix, Fix deltaTime) override {
            query.ForEachParallel([&](int number, Fix& place) {
                place = place * Fix(number) + deltaTime;
                if (place.Raw() % 3 == 0) told.Append(place);
            });
        }
        void AddToHash(StateHash& hash) const override {
            for (Fix place : told) hash.Shared("place", place);
        }
        Query<Fix> query;
        ParallelList<Fix> told;
    };
    std::set<uint64_t> hashes;
    for (int workers : {1, 2, 8}) {
        TestApp app(workers);
        LocalServer server;
        Match match(app, {}, server);
        match.Add<Walkers>();
        match.Start();
        for (int tick = 0; tick < 20; ++tick) match.Update(0.1);
        hashes.insert(match.Hash().SharedValue());
    }
    EXPECT_EQ(hashes.size(), 1u);
}

struct Witness : ControllerBasic {
    explicit Witness(Scope& match) : ControllerBasic(match) {
        match.Need<Commands>().Handle<HitBuilding>([this](const HitBuilding&) { calls.emplace_back("command"); });
        ListenEvent<ON_GAME_INITIALIZED>([this] { calls.emplace_back("initialized"); });
        ListenEvent<AFTER_GAME_INITIALIZED>([this] { calls.emplace_back("after"); });
        ListenEvent<ON_FIXED_UPDATE>([this](const FixedUpdateArg&) { calls.emplace_back("others"); });
    }
    void OnStart() override {
        calls.emplace_back("start");
        throw std::runtime_error("a failing start");
    }
    void OnUnscaledFixedUpdate(Fix, Fix) override { calls.emplace_back("unscaled"); }
    void OnFixedUpdate(Fix, Fix) override {
        calls.emplace_back("update");
        throw std::runtime_error("a failing update");
    }
    void OnTickEnd() override { calls.emplace_back("end"); }

    std::vector<std::string> calls;
};

TEST(Match, RunsATickInItsOrder) {
    const ExpectedLog start("Witness failed: a failing start"), update("Witness failed: a failing update");
    TestMatch match;
    auto& calls = match.Add<Witness>().calls;
    match.Start();
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("start", "initialized", "after"));
    match.Need<Commands>().Send(HitBuilding{});
    match.Run(1);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("command", "unscaled", "update", "others", "end"));

    match.Need<GameTimer>().SetTimeFreeze(true);
    match.Need<Commands>().Send(HitBuilding{});
    match.Run(1);
    EXPECT_THAT(calls, ElementsAre("command", "unscaled"));
}

template <char Name>
struct Named : ControllerBasic {
    explicit Named(Scope& match) : ControllerBasic(match), calls(match.Need<std::string>()) {}
    void OnFixedUpdate(Fix, Fix) override { calls += Name; }
    std::string& calls;
};

TEST(Match, AControllerTicksAtItsPlace) {
    TestMatch match;
    auto& calls = match.Make<std::string>();
    match.Add<Named<'a'>>(TickPlace::AfterListeners);
    match.Add<Named<'o'>>();
    match.Add<Named<'s'>>(TickPlace::Soldiers);
    match.Add<Named<'e'>>(TickPlace::Enemies);
    match.Add<Named<'t'>>(TickPlace::Soldiers);
    match.Need<EventBus>().Listen<ON_FIXED_UPDATE>(match, [&](const FixedUpdateArg&) { calls += '!'; });
    match.Start();
    match.Run(1);
    EXPECT_EQ(calls, "esto!a");
}

TEST(Match, PeersStayAlikeWhateverIsSent) {
    const ExpectedLog unknown("No handle method for"), malformed("malformed"), stranger("its sender does not play");
    TestRoom room(GameMode::Cooperation);
    for (int player : {1, 2}) {
        room.Of(player).Add<Town>();
        room.Of(player).Start();
    }
    RandomFields random(7);
    const uint64_t beginning = room.Of(1).Hash().SharedValue();
    for (int tick = 0; tick < 1000; ++tick) {
        std::vector<SyncCommand> commands(5);
        for (SyncCommand& command : commands) command = RandomCommand(random);
        room.Of(1 + tick % 2).Need<Commands>().Send(UpgradeSoldierGroup{.groupId = tick});
        room.Run(commands);
        ASSERT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue()) << "tick " << tick;
        room.Of(1 + tick % 2).Need<Commands>().ReceiveRoomMessage(RandomCommand(random));
    }
    EXPECT_NE(room.Of(1).Hash().SharedValue(), beginning);
}

}  // namespace match_test
