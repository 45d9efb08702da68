#pragma once

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

// An error that is logged fails the running test, unless the test has announced it with one of these. While it lives it
// takes the lines that contain its text, of any level and from any thread; it fails the test if no such line came.
//
//     const ExpectedLog damage("A save is damaged");
//     EXPECT_FALSE(folder.Read());
//     EXPECT_THAT(damage.Lines(), ElementsAre(HasSubstr("nav.json")));
class ExpectedLog {
public:
    explicit ExpectedLog(std::string text, std::source_location place = std::source_location::current());
    ~ExpectedLog();
    ExpectedLog(const ExpectedLog&) = delete;
    ExpectedLog& operator=(const ExpectedLog&) = delete;

    // The lines that have come so far.
    std::vector<std::string> Lines() const;

    // For main(): gives a line to all that expect it. False when it is not expected.
    static bool Offer(std::string_view line);

private:
    std::string _text;
    std::source_location _place;
    mutable std::vector<std::string> _lines;  // They also come to a const one.
};
