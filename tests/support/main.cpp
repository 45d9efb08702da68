// The main() of every test program. The game logs a failure and goes on, so a logged error fails the running test.

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "support/expected_log.h"

namespace {

class UnexpectedErrors {
public:
    void operator()(LogLevel level, std::string_view line) {
        if (ExpectedLog::Offer(line) || level == LogLevel::Info) return;  // Every match tells of its start.
        if (level != LogLevel::Error) return PrintLogLine(level, line);
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        if (std::exchange(_test, test) != test) _count = 0;
        if (++_count <= MostReported) ADD_FAILURE() << "An error that no ExpectedLog announced: " << line;
    }

private:
    static constexpr int MostReported = 10;  // Of one test: what fails in every tick would fill the screen.

    const testing::TestInfo* _test = nullptr;
    int _count = 0;
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    const LogTap tap(UnexpectedErrors{});
    return RUN_ALL_TESTS();
}
