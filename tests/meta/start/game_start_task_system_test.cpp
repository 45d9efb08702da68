#include "meta/start/game_start_task_system.h"

#include <filesystem>
#include <stdexcept>

#include "engine/files/folder_lock.h"
#include "engine/files/folders.h"
#include "meta/start/start_failure.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/service_settings.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace game_start_task_system_test {

using enum RequestResult;

const std::string Usual = "Something is wrong with the network. Please check it and try again.";

// Three steps of the game's start. The test answers their requests.
struct TaskSystem : MenuScreensFixture {
    TaskSystem() {
        for (const char* key : {"first", "second", "third"}) {
            steps.gameStartTaskList.push_back({.key = key,
                                               .request =
                                                   [this, key] {
                                                       happened += std::string(" ") + key;
                                                       return answers[key].Next();
                                                   },
                                               .atEnd = [this] { happened += '.'; }});
        }
        steps.onAllTaskFinished = [this] { happened += " done"; };
        steps.StartRun();
    }
    ~TaskSystem() { steps.EndOwned(); }

    void Answer(const std::string& key, RequestResult result) {
        answers[key].Raise({.result = result});
        Wait(0.4);
    }
    std::string Text() { return Exists("text") ? Named<Label>("text").Text() : ""; }
    void Confirm() {
        Wait(0.4);  // The guard against double taps has to end first.
        Tap("confirm");
        Tap("confirm");
        Wait(0.4);
    }
    std::string Happened() { return std::exchange(happened, ""); }

    std::map<std::string, Event<RequestOutcome>> answers;
    std::string happened;
    GameStartTaskSystem& steps = *app.Need<Scenes>().Root().Add<GameStartTaskSystem>();
};

TEST_F(TaskSystem, TakesOneStepAfterTheOther) {
    Wait(0.5);
    EXPECT_EQ(Happened(), " first");
    Answer("first", Succeed);
    EXPECT_EQ(Happened(), ". second");
    EXPECT_EQ(steps.GetCurrentRunningTask()->key, "second");
    Answer("second", Succeed);
    Answer("third", Succeed);
    EXPECT_EQ(Happened(), ". third. done");
    EXPECT_FALSE(steps.GetCurrentRunningTask());
    Wait(1);
    EXPECT_EQ(Happened(), "");
}

TEST_F(TaskSystem, TellsWhatIsWrongAndGoesOnAsThePlayerChooses) {
    bool hasQuit = false;
    app.Need<CommonUiUtil>().ApplicationQuit.Listen(app, [&] { hasQuit = true; });
    Wait(0.2);
    Answer("first", NeedRetry);
    EXPECT_EQ(Text(), "[first]\n" + Usual);
    EXPECT_EQ(Named<Label>("confirm/label").Text(), "Try again");
    Confirm();
    EXPECT_EQ(Happened(), " first first");
    Answer("first", Pass);
    EXPECT_EQ(Happened(), "");
    Confirm();
    EXPECT_EQ(Happened(), ". second");

    Answer("second", Failed);
    menuViews.HideAllUI();
    Wait(0.4);
    EXPECT_EQ(Text(), "[second]\n" + Usual) << "it comes back";
    EXPECT_FALSE(hasQuit);
    Confirm();
    EXPECT_TRUE(hasQuit);
    EXPECT_EQ(Happened(), "");
}

TEST_F(TaskSystem, HoldsAndEndsAsAStepSays) {
    bool isDone = false;
    steps.gameStartTaskList[1].isFinished = [&] { return isDone; };
    steps.checkDuration = 0;
    Wait(0.2);
    Answer("first", Hold);
    EXPECT_EQ(Text(), "");
    EXPECT_EQ(Happened(), " first");
    steps.ResumeToTask("second");
    Wait(0.2);
    Answer("second", NeedRetry);
    isDone = true;
    Wait(0.2);
    EXPECT_EQ(Happened(), " second. third");
    EXPECT_EQ(Text(), "") << "the question of a step that is over";
    Answer("second", Failed);
    EXPECT_EQ(Text(), "");
}

// A request that was sent for one player must not finish the step of the next player.
TEST_F(TaskSystem, StartsAgainFromAnyStep) {
    Owner account;
    const auto ask = [](const Owner&, Event<RequestOutcome>& answer) -> Task<RequestOutcome> {
        co_return co_await answer.Next();
    };
    steps.gameStartTaskList[2].request = [&] { return ask(account, answers["third"]); };
    Wait(0.2);
    Answer("first", Succeed);
    Answer("second", NeedRetry);
    steps.ResumeToTask("first");
    Wait(0.5);
    EXPECT_EQ(Text(), "");
    EXPECT_EQ(Happened(), " first. second first");
    Answer("second", Succeed);
    EXPECT_EQ(Happened(), "");
    Answer("first", Succeed);
    Answer("second", Succeed);
    EXPECT_EQ(Happened(), ". second.");
    account.EndOwned();
    steps.ResumeToTask("second");
    Wait(0.5);
    EXPECT_EQ(Text(), "") << "its request has ended with the account";
}

TEST_F(TaskSystem, NamesWhatThePlayerCanMend) {
    steps.gameStartTaskList[0].request = []() -> Task<RequestOutcome> { throw FolderInUse("a folder"); };
    Wait(0.4);
    EXPECT_NE(Text().find("Another game"), std::string::npos) << Text();
    steps.gameStartTaskList[0].request = []() -> Task<RequestOutcome> {
        throw std::filesystem::filesystem_error("", std::error_code());
    };
    Confirm();
    EXPECT_NE(Text().find(app.Need<Folders>().persistent), std::string::npos) << Text();
    steps.gameStartTaskList[0].request = []() -> Task<RequestOutcome> { throw std::runtime_error("anything"); };
    Confirm();
    EXPECT_EQ(Text(), "[first]\n" + Usual);
    app.Make<ServiceSettings>(ServiceSettings::ForServer("https://friend.example"));
    Confirm();
    EXPECT_NE(Text().find("https://friend.example does not answer"), std::string::npos) << Text();
    EXPECT_EQ(StartFailureText(app, {}), StartFailureText(app, std::make_exception_ptr(std::runtime_error(""))));
}

}  // namespace game_start_task_system_test
