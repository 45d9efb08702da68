#include <gmock/gmock.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

// g++ 12 destroys some values twice when they are built within the expression of a co_await: those in braces, and
// lambdas that capture by value. Both are safe in a statement before it:
//
//     const Order order{"tower", 3};
//     co_await shop.Buy(order);

namespace {

bool CapturesByValue(std::string_view captures) {
    while (!captures.empty()) {
        const std::string_view capture = captures.substr(0, captures.find(','));
        captures.remove_prefix(std::min(capture.size() + 1, captures.size()));
        const std::string_view name = capture.substr(std::min(capture.find_first_not_of(' '), capture.size()));
        if (!name.starts_with('&') && name != "this") return true;
    }
    return false;
}

// The part of an expression that is destroyed twice, if there is one. It ends with its statement or bracket.
std::string_view FindDestroyedTwice(std::string_view code) {
    char before = ' ';
    int depth = 0;
    for (size_t at = 0; at < code.size() && depth >= 0 && (depth > 0 || code[at] != ';'); ++at) {
        const char here = code[at];
        const bool followsValue = std::isalnum(before) || before == '_' || before == ')' || before == ']';
        if (here == '{' && before != ')' && before != ']') return code.substr(at, 40);
        if (here == '[' && !followsValue) {
            const std::string_view captures = code.substr(at + 1, code.find(']', at) - at - 1);
            if (CapturesByValue(captures)) return code.substr(at, 40);
        }
        if (here == '(' || here == '[' || here == '{') ++depth;
        if (here == ')' || here == ']' || here == '}') --depth;
        if (!std::isspace(here)) before = here;
    }
    return {};
}

TEST(CoAwait, BuildsNothingThatTheCompilerDestroysTwice) {
    EXPECT_EQ(FindDestroyedTwice(" shop.Buy({name, 3});"), "{name, 3});");
    EXPECT_EQ(FindDestroyedTwice(" Retry(3, [name] { return name; });"), "[name] { return name; });");
    EXPECT_EQ(FindDestroyedTwice(" Retry(list[i], [this, &name] { return Buy(name); })) { Order{}; }"), "");

    for (const char* folder : {"/src", "/tests"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(std::string(SOURCE_DIR) + folder)) {
            if (!file.is_regular_file() || file.path().filename() == "co_await_test.cpp") continue;
            std::ifstream stream(file.path());
            const std::string code{std::istreambuf_iterator<char>(stream), {}};
            for (size_t at = code.find("co_await "); at != std::string::npos; at = code.find("co_await ", at + 1)) {
                EXPECT_EQ(FindDestroyedTwice(std::string_view(code).substr(at + 8)), "") << file.path();
            }
        }
    }
}

}  // namespace
