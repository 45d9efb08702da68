#include <gmock/gmock.h>

#include "engine/ecs/end_sync_point_system.h"
#include "engine/ecs/system_group.h"
#include "support/expected_log.h"

namespace system_test {

using testing::ElementsAre;
using testing::HasSubstr;
using Journal = std::vector<std::string>;

class Singer : public System {
public:
    Singer(Journal& journal, std::string name) : _journal(journal), _name(std::move(name)) {}
    ~Singer() override { _journal.push_back(_name + " ends"); }

protected:
    void Started() override { _journal.push_back(_name + " starts"); }
    void Updated() override { _journal.push_back(_name); }
    void Stopped() override { _journal.push_back(_name + " stops"); }

private:
    Journal& _journal;
    std::string _name;
};

class Failing : public System {
protected:
    void Updated() override { throw std::runtime_error("no voice"); }
    void Stopped() override { throw std::runtime_error("no end"); }
};

TEST(SystemGroup, RunsInOrderAndStopsWhatRuns) {
    const ExpectedLog stop("no end");
    Journal journal;
    const ExpectedLog log("no voice");
    const auto heard = [&] { return std::exchange(journal, {}); };
    {
        SystemGroup frame;
        auto& choir = frame.Add<SystemGroup>();
        auto& alto = choir.Add<Singer>(journal, "alto");
        choir.Add<Singer>(journal, "bass");
        frame.Add<Failing>();
        frame.Add<Singer>(journal, "organ");
        frame.Run();
        EXPECT_THAT(heard(), ElementsAre("alto starts", "alto", "bass starts", "bass", "organ starts", "organ"));
        EXPECT_THAT(log.Lines(), ElementsAre(testing::AllOf(HasSubstr("Failing"), HasSubstr("no voice"))));

        alto.SetEnabled(false);
        frame.Run();
        EXPECT_THAT(heard(), ElementsAre("alto stops", "bass", "organ"));
        choir.SetEnabled(false);
        frame.Run();
        EXPECT_THAT(heard(), ElementsAre("bass stops", "organ"));
        choir.SetEnabled(true);
        alto.SetEnabled(true);
        frame.Run();
        EXPECT_THAT(heard(), ElementsAre("alto starts", "alto", "bass starts", "bass", "organ"));
    }
    EXPECT_THAT(heard(),
                ElementsAre("organ stops", "bass stops", "alto stops", "organ ends", "bass ends", "alto ends"));
}

class EndSyncPointTest : public testing::Test {
protected:
    void Add(const System& caller, std::string name, double interval = 0) {
        point.AddSyncPointWork({[this, name] { done += name; }, interval}, caller);
    }
    std::string DoneAfter(double seconds) {
        time.Advance(seconds);
        clock.BeginFrame();
        point.Run();
        return std::exchange(done, {});
    }

    ManualTime time;
    FrameClock clock{time};
    EndSyncPointSystem point{clock};
    std::string done;
    Failing a, b, c, d;  // Only passed as the `caller` of some work. They never run.
};

TEST_F(EndSyncPointTest, KeepsPlacesAndReusesTheLastFreed) {
    Add(a, "a"), Add(b, "b"), Add(c, "c");
    EXPECT_THROW(Add(b, "again"), std::logic_error);
    EXPECT_EQ(DoneAfter(0), "abc");
    point.RemoveSyncPointWork(b);
    point.RemoveSyncPointWork(d);
    Add(d, "d");
    EXPECT_EQ(DoneAfter(0), "adc");
}

TEST_F(EndSyncPointTest, KeepsIntervals) {
    Add(a, "a", 0.5), Add(b, "b");
    EXPECT_EQ(DoneAfter(0.3), "b");
    EXPECT_EQ(DoneAfter(0.3), "ab");
    EXPECT_EQ(DoneAfter(0.3), "b");
    EXPECT_EQ(DoneAfter(0.3), "ab");
}

TEST_F(EndSyncPointTest, GoesOnAfterAFailureAndARemoval) {
    const ExpectedLog log("out of tune");
    point.AddSyncPointWork({[] { throw std::runtime_error("out of tune"); }}, a);
    point.AddSyncPointWork({[this, kept = std::string("once")] {
                               point.RemoveSyncPointWork(b);
                               done += kept;
                           }},
                           b);
    Add(c, "c");
    EXPECT_THAT(DoneAfter(0), "oncec");
    EXPECT_THAT(DoneAfter(0), "c");
    EXPECT_EQ(log.Lines().size(), 2u);
}

}  // namespace system_test
