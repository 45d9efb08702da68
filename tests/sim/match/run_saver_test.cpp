#include "sim/match/run_saver.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <fstream>
#include <mutex>
#include <random>
#include <thread>

#include "engine/files/folder_lock.h"
#include "engine/files/temporary_folder.h"
#include "sim/core/consts.h"
#include "sim/core/cues.h"
#include "sim/core/data_paths.h"
#include "sim/match/load_run.h"
#include "sim/match/match_end.h"
#include "sim/match/summary_model.h"
#include "sim/match/test_match.h"
#include "sim/save/save_folder.h"
#include "support/expected_log.h"

namespace run_saver_test {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

// A record that is saved with the run, and counts the run's ticks. `ballast` makes the save large.
struct CountDao {
    int ticks = 0;
    std::vector<int> ballast;
    RECORD(CountDao, ticks, ballast)
};
struct Counter : ModelBasic<CountDao> {
    Counter(Scope& match, const char* file) : ModelBasic(match, file, "count") {}
    void Add() {
        ++_dao.ticks;
        _dao.ballast.resize(50000, _dao.ticks);
        MarkDirtyData();
    }
};
struct Counts : ControllerBasic {
    explicit Counts(Scope& match)
        : ControllerBasic(match), counters{{match, "save.json"}, {match, "nav.json"}, {match, "entities.json"}} {}
    void OnFixedUpdate(Fix, Fix) override {
        for (Counter& counter : counters) counter.Add();
    }
    void AddToHash(StateHash& hash) const override { hash.Shared(counters[0].Data()); }
    Counter counters[3];
};

// An app with a folder for saves, and its current match.
struct Device {
    explicit Device(const fs::path& folder) {
        app.Lend(mainThread);
        app.Make<DataCenter>(folder, workers);
    }

    Match& Begin(const MatchSetup& setup = {}, const RunSave& save = {}) {
        match.reset();
        match = std::make_unique<Match>(app, setup, server.emplace(), save);
        match->Add<Counts>();
        match->Start();
        return *match;
    }
    Match& Continue(const MatchSetup& setup = {}) { return Begin(setup, Wait(LoadRun(app, runs(), setup)).value()); }

    void Run(int ticks) {
        for (; ticks > 0; --ticks) {
            mainThread.RunQueued();
            match->Update(0.1);
        }
    }
    template <typename T>
    T Wait(Task<T> task) {
        while (!task.Done()) mainThread.RunQueued();
        return task.Answer();
    }
    bool Save() { return Wait(match->Need<RunSaver>().OnSaveDocuments()); }

    DataCenter& runs() { return app.Need<DataCenter>(); }
    int Ticks() const { return match->Need<Counts>().counters[0].Data().ticks; }

    ManualTime time;
    MainThread mainThread{time};
    Workers workers{mainThread};
    TestApp app;
    std::optional<LocalServer> server;
    std::unique_ptr<Match> match;
};

struct RunSaverTest : testing::Test {
    RunSaverTest() { device.emplace(folder); }
    void Restart() { device.emplace(folder); }

    TemporaryFolder temporary;
    const DataPaths paths{temporary.Path()};
    const fs::path folder = paths.GetSavePath();
    std::optional<Device> device;
};

TEST_F(RunSaverTest, SavesSoonAndThenEveryTwentySeconds) {
    Match& match = device->Begin();
    std::vector<int> saves;
    Owner witness;
    match.Need<EventBus>().Listen<SERIALIZE_MONO_SAVE>(witness, [&] { saves.push_back(device->Ticks()); });
    for (int second = 0; second < 45; ++second) {
        device->Run(10);
        device->Wait(device->runs().HasBackup(GameSavePathType::Normal));  // Waits for all earlier requests, too.
    }
    EXPECT_THAT(saves, ElementsAre(31, 201, 402));
}

TEST_F(RunSaverTest, SavesAsOftenWhileThePlayerHasPaused) {
    Match& match = device->Begin();
    device->Run(50);
    match.Need<GameTimer>().Pause();
    int saves = 0;
    Owner witness;
    match.Need<EventBus>().Listen<SERIALIZE_MONO_SAVE>(witness, [&] { ++saves; });
    for (int second = 0; second < 65; ++second) {
        device->Run(10);
        device->Wait(device->runs().HasBackup(GameSavePathType::Normal));  // Waits for all earlier requests, too.
    }
    EXPECT_EQ(saves, 3);
}

TEST_F(RunSaverTest, OneSaveFollowsAnother) {
    Match& match = device->Begin();
    device->Save();
    std::vector<int> saves;
    Owner witness;
    match.Need<EventBus>().Listen<SERIALIZE_MONO_SAVE>(witness, [&] { saves.push_back(device->Ticks()); });
    std::mutex disk;
    disk.lock();
    device->workers.RunLong([](std::mutex* busy) { std::lock_guard wait(*busy); }, &disk);
    for (int tick = 0; tick < 5; ++tick) {
        match.Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>();
        match.Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE_BACKUP>();
        device->Run(1);
    }
    disk.unlock();
    device->Save();
    EXPECT_THAT(saves, ElementsAre(0, 5));
    device->Continue();
    EXPECT_EQ(device->Ticks(), 5);
}

TEST_F(RunSaverTest, GoesOnAsItWas) {
    MatchSetup setup{.players = {{.heroId = 1}},
                     .mapType = GameMapType::StoryMap,
                     .mapId = 3,
                     .typedMapId = 2,
                     .generatorIndex = 4,
                     .seed = 7,
                     .difficulty = 2,
                     .difficultyLevel = 6,
                     .selectionList = {8},
                     .randomBuffs = {4, 5},
                     .startTime = 1700000000};
    device->Begin(setup);
    device->match->Need<DataUtil>().SetFixByKey("LAST_LAB_UPDATE_TIME", 2);
    device->match->Need<DataUtil>().SetFloatByKey("CAMERA_DISTANCE", 0.1f);
    device->Run(30);
    device->Save();

    setup.players[0].Level = 9;  // The player has reached it since.
    std::vector<uint64_t> hashes;
    for (int resume = 0; resume < 2; ++resume) {
        Restart();
        const MatchSetup now{.players = {{.Level = 9}}, .mapId = 1, .seed = 8};
        EXPECT_EQ(WriteJson(device->Continue(now).Need<MatchSetup>()), WriteJson(setup));
        EXPECT_EQ(device->match->Need<DataUtil>().GetFixByKey("LAST_LAB_UPDATE_TIME", 0), Fix(2));
        EXPECT_EQ(device->match->Need<DataUtil>().GetFloatByKey("CAMERA_DISTANCE", 0), 0.1f);

        const RunSave loaded = device->match->Need<RunSave>();
        EXPECT_EQ(device->match->Save().files, loaded.files);
        device->Run(20);
        hashes.push_back(device->match->Hash().FullValue());
    }
    EXPECT_EQ(hashes[0], hashes[1]);
}

TEST_F(RunSaverTest, AFailedSaveIsMadeUpForByTheNext) {
    device->Begin();
    device->Run(5);
    device->Save();
    fs::rename(folder, folder.native() + ".away");
    std::ofstream(folder) << "Nothing can be written here.";
    device->Run(5);
    const ExpectedLog log("The run is not saved");
    device->match->Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE_BACKUP>();
    EXPECT_FALSE(device->Save());
    EXPECT_EQ(log.Lines().size(), 1u);
    EventBus screen;
    Owner player;
    std::string hint;
    screen.Listen<SHOW_HINT>(player, [&](const HintArg& shown) { hint = shown.text; });
    device->Run(1);
    device->match->Need<Cues>().RaiseOn(screen);
    EXPECT_EQ(hint, "城镇未能保存，请检查磁盘空间");
    fs::remove(folder);
    fs::rename(folder.native() + ".away", folder);
    EXPECT_TRUE(device->Save());
    device->Continue();
    EXPECT_EQ(device->Ticks(), 11);
    device->Wait(device->runs().CopyBackupFileToGameSave(GameSavePathType::Normal));
    device->Continue();
    EXPECT_EQ(device->Ticks(), 11) << "the backup is made up for, too";
}

TEST_F(RunSaverTest, ALostRunGoesBackToItsBackupOnce) {
    device->Begin();
    const auto endWave = [&] {
        device->match->Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE_BACKUP>();
        device->Save();
    };
    device->Run(5);
    device->Save();
    EXPECT_TRUE(device->Wait(device->runs().HasBackup(GameSavePathType::Normal)));
    device->Run(5);
    endWave();
    device->Run(5);
    device->Save();

    const auto tryAgain = [&] {
        device->match->Need<RunSaver>().StopSaving();
        device->Wait(device->runs().CopyBackupFileToGameSave(GameSavePathType::Normal));
        device->Continue({.fileBackTime = 1});
        EXPECT_EQ(device->Ticks(), 10);
    };
    tryAgain();
    device->Run(5);
    endWave();
    device->Continue();
    EXPECT_EQ(device->match->Need<DataUtil>().GetIntegerByKey(Consts::FileBackKey, 0), 1);
    tryAgain();  // Restores the same backup, because a restored run makes no new one.

    device->Begin();
    device->Save();
    device->Wait(device->runs().CopyBackupFileToGameSave(GameSavePathType::Normal));
    device->Continue();
    EXPECT_EQ(device->Ticks(), 0);  // The new run has replaced the older run's backup.
}

// A run of 10 ticks with a backup of its fifth tick.
struct KeptRun : RunSaverTest {
    KeptRun() {
        device->Begin();
        for (int saves = 0; saves < 2; ++saves) {
            device->Run(5);
            device->Save();
        }
    }
    int ContinuedTicks() {
        device->Continue();
        return device->Ticks();
    }

    // Changes the content and writes the save again, so that its checksums are valid.
    static void Spoil(const fs::path& kept, const std::function<void(RunSave&)>& change) {
        RunSave run = SaveFolder(kept).Read().value();
        change(run);
        SaveFolder(kept).Write(run);
    }

    const fs::path save = paths.GetGameSavePath(GameSavePathType::Normal, false);
    const fs::path backup = temporary / "Save/NormalGameSaveBackup";
};

TEST_F(KeptRun, ADamagedSaveGivesWayToItsBackup) {
    std::ofstream(save / "nav.json", std::ios::app) << " ";  // Additional white space is not damage.
    EXPECT_EQ(ContinuedTicks(), 10);
    fs::resize_file(save / "nav.json", 100);
    const ExpectedLog log("The run goes on from its backup");
    EXPECT_EQ(ContinuedTicks(), 5);
    device->Save();
    EXPECT_EQ(fs::file_size(folder / "NormalGameSave.damaged1" / "nav.json"), 100u);
}

TEST_F(KeptRun, SoDoesOneThatTheMatchRefuses) {
    const std::function<void(RunSave&)> changes[] = {
        [](RunSave& run) { run.files[0].documents.clear(); },
        [](RunSave& run) { run.files[0].documents[0].key += "x"; },  // The checksums do not cover this key.
        [](RunSave& run) { run.SaveByKey("save.json", "building_model", SavedText(R"({"MaxWorkerCount":"two"})")); },
        [](RunSave& run) { run.SaveByKey("summary.json", "summary_model", SavedText(R"({"save_path_type":1})")); },
        [](RunSave& run) { run.SaveByKey("save.json", "level_up_model", SavedText(R"({"currentLevel":2147483647})")); },
    };
    for (int kept = 0; const auto& change : changes) {
        Spoil(save, change);
        const RunSave spoiled = SaveFolder(save).Read().value();
        EXPECT_EQ(ContinuedTicks(), 5);
        device->Run(5);
        device->Save();
        EXPECT_EQ(SaveFolder(save.native() + ".damaged" + std::to_string(++kept)).Read().value().files, spoiled.files);
        EXPECT_EQ(ContinuedTicks(), 10);
    }
}

TEST_F(KeptRun, ANewRunOverwritesNothingThatWasRefused) {
    for (const fs::path& kept : {save, backup}) Spoil(kept, [](RunSave& run) { run.files[2].documents.clear(); });
    EXPECT_THROW(device->Continue(), DamagedSave);
    device->Begin();
    device->Save();
    for (const fs::path& kept : {save, backup}) EXPECT_TRUE(SaveFolder(kept.native() + ".damaged1").Read());
}

TEST_F(KeptRun, ASaveThatCannotBeOpenedJustNowIsNotGivenUp) {
    fs::rename(save / "nav.json", temporary / "nav.json");
    fs::create_symlink("nav.json", save / "nav.json");  // Nobody can open a link to itself, not even root.
    EXPECT_THROW(device->Continue(), fs::filesystem_error);
    fs::rename(temporary / "nav.json", save / "nav.json");
    EXPECT_EQ(ContinuedTicks(), 10);
    device->Save();
    EXPECT_FALSE(fs::exists(save.native() + ".damaged1"));
}

TEST_F(KeptRun, ANewRunDeletesNoSaveThatCouldNotBeOpened) {
    fs::remove(save / "nav.json");
    fs::create_symlink("nav.json", save / "nav.json");
    EXPECT_THROW(device->Continue(), fs::filesystem_error);
    device->Begin();
    device->Save();
    EXPECT_TRUE(fs::exists(save.native() + ".damaged1"));
}

TEST_F(RunSaverTest, ASecondAppIsToldThatTheFolderIsInUse) {
    EXPECT_THROW(Device{folder}, FolderInUse);
    device.reset();
    EXPECT_NO_THROW(Device{folder});
}

TEST_F(RunSaverTest, TheEndOfARunDeletesItAndNoOther) {
    device->Begin();
    device->Save();
    const MatchSetup endless{.mapType = GameMapType::EndlessMap, .savePathType = GameSavePathType::Endless};
    device->Begin(endless);
    device->Save();
    EXPECT_FALSE(device->Wait(device->runs().HasBackup(GameSavePathType::Endless)));
    device->Continue(endless);

    device->match->Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>();
    device->mainThread.RunQueued();
    const Task<> deleted = device->match->Need<RunSaver>().OnGameOverDeleteDocument();
    device->match->Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>();
    device->match.reset();
    device->Wait(deleted);
    EXPECT_FALSE(device->Wait(device->runs().LoadSaveAsync(GameSavePathType::Endless)));
    EXPECT_TRUE(device->Wait(device->runs().LoadSaveAsync(GameSavePathType::Normal)));
}

TEST_F(RunSaverTest, KeepsNoOnlineMatchAndNoLesson) {
    EXPECT_FALSE(device->Begin({.mode = GameMode::Battle}).Find<RunSaver>());
    EXPECT_FALSE(device->Begin({.mapType = GameMapType::OnlineMap}).Find<RunSaver>()) << "nor without its room";
    EXPECT_FALSE(device->Begin({.lesson = {.inLesson = true}}).Find<RunSaver>());
}

// Each of the four series kills the app 50 times.
class KilledRunTest : public RunSaverTest, public testing::WithParamInterface<unsigned> {};
INSTANTIATE_TEST_SUITE_P(Series, KilledRunTest, testing::Range(1u, 5u));

TEST_P(KilledRunTest, IsWholeWheneverTheAppIsKilled) {
    device->Begin();
    device->Save();
    const auto start = std::chrono::steady_clock::now();
    device->Run(1);
    device->Save();
    const auto aSave = std::chrono::steady_clock::now() - start;
    device.reset();
    std::mt19937 random(GetParam());
    int cutOff = 0, ticks = 0;
    for (int round = 0; round < 50; ++round) {
        int playing[2];
        ASSERT_EQ(pipe(playing), 0);
        const pid_t player = fork();
        if (player == 0) {
            Device own(folder);
            own.Continue();
            own.Run(1);
            own.Save();
            close(playing[1]);
            for (;;) {
                own.Run(1);
                own.match->Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>();
            }
        }
        close(playing[1]);
        char nothing;
        ASSERT_EQ(read(playing[0], &nothing, 1), 0);  // Waits for the first save, even on a slow disk.
        close(playing[0]);
        std::this_thread::sleep_for(aSave * int(random() % 250) / 100);
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);

        cutOff += std::distance(fs::directory_iterator(folder), {}) > 2;
        const std::optional<RunSave> save = SaveFolder(folder / "NormalGameSave").Read();
        ASSERT_TRUE(save) << "round " << round;
        const int before = ticks;
        for (const char* file : {"save.json", "nav.json", "entities.json"}) {
            CountDao count;
            if (const std::string* document = save->GetDocumentByKey(file, "count")) ReadJson(*document, count);
            if (file == std::string_view("save.json")) ticks = count.ticks;
            ASSERT_EQ(count.ticks, ticks) << "round " << round;
        }
        ASSERT_GT(ticks, before) << "round " << round;
    }
    EXPECT_GT(cutOff, 0);
}

TEST_F(RunSaverTest, ThePlayerMayTryALostRunAgainOnce) {
    const auto lose = [this] {
        GameOverArg lost;
        device->match->Need<EventBus>().Dispatch<SET_GAME_OVER>(lost);
    };
    const auto canTryAgain = [this] { return device->Wait(device->match->Need<MatchEnd>().CanTryAgain()); };
    device->Begin({.seed = 9});
    lose();
    EXPECT_FALSE(canTryAgain()) << "there is no backup yet";

    device->Begin({.seed = 9});
    device->Run(5);
    device->Save();  // The first save is also a backup.
    device->Run(20);
    device->Save();
    EXPECT_FALSE(canTryAgain()) << "it is not lost";
    lose();
    device->Run(200);
    EXPECT_TRUE(canTryAgain());

    const MatchSetup again = device->Wait(device->match->Need<MatchEnd>().OnGameOverFileBack());
    // `again` is the setup if the player tries again at once. If he closes the game first, the setup has no
    // fileBackTime, like MatchSetup().
    for (const MatchSetup& setup : {MatchSetup(), again}) {
        device->Continue(setup);
        EXPECT_EQ(device->Ticks(), 5);
        lose();
        EXPECT_FALSE(canTryAgain());
    }
}

}  // namespace run_saver_test
