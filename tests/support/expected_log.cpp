#include "support/expected_log.h"

#include <gtest/gtest.h>

#include <mutex>

namespace {

std::mutex expectationsMutex;  // Guards `expectations` and the log lines in each of them.
std::vector<const ExpectedLog*> expectations;

}  // namespace

ExpectedLog::ExpectedLog(std::string text, std::source_location place) : _text(std::move(text)), _place(place) {
    const std::lock_guard lock(expectationsMutex);
    expectations.push_back(this);
}

ExpectedLog::~ExpectedLog() {
    const std::lock_guard lock(expectationsMutex);
    std::erase(expectations, this);
    if (_lines.empty() && !testing::Test::IsSkipped()) {
        ADD_FAILURE_AT(_place.file_name(), int(_place.line())) << "Never logged: " << _text;
    }
}

std::vector<std::string> ExpectedLog::Lines() const {
    const std::lock_guard lock(expectationsMutex);
    return _lines;
}

bool ExpectedLog::Offer(std::string_view line) {
    const std::lock_guard lock(expectationsMutex);
    bool isExpected = false;
    for (const ExpectedLog* expectation : expectations) {
        if (line.find(expectation->_text) == line.npos) continue;
        expectation->_lines.emplace_back(line);
        isExpected = true;
    }
    return isExpected;
}
