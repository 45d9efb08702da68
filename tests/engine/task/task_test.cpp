#include "engine/task/task.h"

#include <gmock/gmock.h>

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/absent_error.h"
#include "engine/base/guarded.h"
#include "engine/task/event.h"
#include "support/expected_log.h"

namespace task_test {

using testing::ElementsAre;
using testing::HasSubstr;
using Journal = std::vector<std::string>;

// Records when the local variables of a coroutine are destroyed.
struct Guard {
    ~Guard() { journal.push_back(name + " gone"); }
    Journal& journal;
    std::string name;
};

struct Window : Owner {
    explicit Window(Journal& journal, std::string name = "window") : journal(journal), name(std::move(name)) {}

    Task<std::string> Ask() {
        Guard guard{journal, name};
        const int answer = co_await answered.Next();
        if (answer < 0) throw std::runtime_error("no such answer");
        co_return name + " gives the answer " + std::to_string(answer);
    }

    Journal& journal;
    std::string name;
    Event<int> answered;
};

// This coroutine has no owner that could end it early.
Task<> WriteDown(Task<std::string> task, Journal& journal, std::string name) {
    try {
        std::string answer = co_await std::move(task);
        journal.push_back(name + " hears: " + answer);
    } catch (const std::exception& error) {
        journal.push_back(name + " fails: " + error.what());
    }
}

struct TaskTest : testing::Test {
    Journal journal;
};

TEST_F(TaskTest, AnswersAllWhoAwaitItEarlyOrLate) {
    Window window(journal);
    Task<std::string> question = window.Ask();
    WriteDown(question, journal, "first");
    WriteDown(question, journal, "second");
    EXPECT_FALSE(question.Done());
    window.answered.Raise(7);
    EXPECT_TRUE(question.Done());
    WriteDown(std::move(question), journal, "late");
    EXPECT_THAT(journal,
                ElementsAre("window gone", "first hears: window gives the answer 7",
                            "second hears: window gives the answer 7", "late hears: window gives the answer 7"));
}

TEST_F(TaskTest, ErrorsReachEachAwaiterOrTheLog) {
    Window window(journal);
    {
        Task<std::string> question = window.Ask();
        WriteDown(question, journal, "first");
        WriteDown(question, journal, "second");
        window.answered.Raise(-1);
    }
    EXPECT_THAT(journal, ElementsAre("window gone", "first fails: no such answer", "second fails: no such answer"));
    const ExpectedLog log("nobody waited");
    window.Ask();
    window.answered.Raise(-1);
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("no such answer")));
}

TEST_F(TaskTest, EndsWithItsOwnerWhereItWaits) {
    std::optional<Window> window(std::in_place, journal);
    Event<> bell;
    // A coroutine that is no member function ends together with the first Owner among its parameters.
    const auto wait = [](std::string name, Journal& log, const Owner&, Event<>& event) -> Task<> {
        Guard guard{log, name};
        co_await event.Next();
        log.push_back("never");
    };
    Owner other;
    wait("free", journal, *window, bell);
    const Task<std::string> question = window->Ask();
    WriteDown(question, journal, "other");
    window->EndOwned();
    // Answer throws WorkerEnded, which is not logged as a failure.
    EXPECT_FALSE(Guarded("No failure", [&] { question.Answer(); }));
    EXPECT_THAT(journal,
                ElementsAre("free gone", "window gone", "other fails: absent: who worked on the task has ended"));
    bell.Raise();
    window->answered.Raise(1);
    window.reset();
    EXPECT_EQ(journal.size(), 3u);
}

TEST_F(TaskTest, IsNotResumedByTheEndOfAnotherOfItsOwner) {
    struct Errand : Owner {
        Task<> Inner() { co_await bell.Next(); }
        Task<> Outer(Journal& journal) {
            try {
                co_await Inner();
            } catch (const AbsentError&) {
                journal.push_back("resumed");
            }
        }
        Event<> bell;
    } errand;
    const Task<> outer = errand.Outer(journal);
    errand.EndOwned();
    EXPECT_TRUE(outer.Done());
    EXPECT_THAT(journal, ElementsAre());
}

TEST_F(TaskTest, EndsAtItsNextWaitWhenItEndedItsOwnOwner) {
    struct Page : Owner {
        Task<int> Close(Journal& journal, Task<> done) {
            Guard guard{journal, "page"};
            EndOwned();
            journal.push_back("still running");
            co_await done;  // Completed before the wait began.
            journal.push_back("never");
            co_return 1;
        }
    } page;
    const auto nothing = []() -> Task<> { co_return; };
    EXPECT_TRUE(page.Close(journal, nothing()).Done());
    EXPECT_THAT(journal, ElementsAre("still running", "page gone"));
}

TEST_F(TaskTest, GivesTheAnswerItselfToTheLastWhoAwaitsIt) {
    Event<> go;
    const auto make = [](Event<>& event) -> Task<std::unique_ptr<int>> {
        co_await event.Next();
        co_return std::make_unique<int>(5);
    };
    int got = 0;
    [](Task<std::unique_ptr<int>> task, int& result) -> Task<> {
        std::unique_ptr<int> five = co_await std::move(task);
        result = *five;
    }(make(go), got);
    go.Raise();
    EXPECT_EQ(got, 5);
}

}  // namespace task_test
