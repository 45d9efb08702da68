// The main() of every test program. A logged error fails the running test, unless an ExpectedLog allows it.

#include <gmock/gmock.h>

#include <deque>
#include <mutex>

#include "engine/base/log.h"
#include "support/expected_log.h"

namespace {

class TestLog : public testing::EmptyTestEventListener {
public:
    void Take(LogLevel level, std::string_view line) {
        if (ExpectedLog::Offer(line)) return;
        const std::lock_guard lock(_mutex);
        _lines.emplace_back(level, line);
        if (_lines.size() > MostLinesKept) _lines.pop_front();
        if (level == LogLevel::Error && ++_errors <= MostErrorsReported)
            ADD_FAILURE() << "An error that no ExpectedLog announced: " << line;
    }

private:
    // Limits for each test, because an error in every tick would otherwise fill the screen.
    static constexpr int MostErrorsReported = 10;
    static constexpr size_t MostLinesKept = 50;

    void OnTestEnd(const testing::TestInfo& test) override {
        const std::lock_guard lock(_mutex);
        if (test.result()->Failed() && !_lines.empty()) {
            PrintLogLine(LogLevel::Info, "The end of its log:");
            for (const auto& [level, line] : _lines) PrintLogLine(level, line);
        }
        _lines.clear();
        _errors = 0;
    }

    std::mutex _mutex;
    std::deque<std::pair<LogLevel, std::string>> _lines;
    int _errors = 0;
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    auto* log = new TestLog;
    testing::UnitTest::GetInstance()->listeners().Append(log);  // The listeners own the log from now on.
    const LogTap tap([log](LogLevel level, std::string_view line) { log->Take(level, line); });
    return RUN_ALL_TESTS();
}
