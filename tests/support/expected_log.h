#pragma once

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

// Allows logged errors that contain `text`. The test fails if no logged line contains it.
// Lines() returns matching lines of every level and from every thread.
class ExpectedLog {
public:
    explicit ExpectedLog(std::string text, std::source_location place = std::source_location::current());
    ~ExpectedLog();
    ExpectedLog(const ExpectedLog&) = delete;
    ExpectedLog& operator=(const ExpectedLog&) = delete;

    std::vector<std::string> Lines() const;

    // For main.cpp: gives a logged line to every matching expectation. Returns false if there is none.
    static bool Offer(std::string_view line);

private:
    std::string _text;
    std::source_location _place;
    mutable std::vector<std::string> _lines;  // Mutable, because lines arrive while the test holds a const object.
};
