#pragma once

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

// Announces an error in the log, which would otherwise fail the running test. Collects all lines that contain its text,
// of any level and from any thread. The test fails if there is no such line.
class ExpectedLog {
public:
    explicit ExpectedLog(std::string text, std::source_location place = std::source_location::current());
    ~ExpectedLog();
    ExpectedLog(const ExpectedLog&) = delete;
    ExpectedLog& operator=(const ExpectedLog&) = delete;

    std::vector<std::string> Lines() const;

    // Called by main(): gives a line to every matching expectation. Returns false if there is none.
    static bool Offer(std::string_view line);

private:
    std::string _text;
    std::source_location _place;
    mutable std::vector<std::string> _lines;  // Mutable, because lines arrive while the test holds a const object.
};
