#include <gmock/gmock.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>
#include <string>

#include "support/source_folder.h"

// g++ 12 destroys some values twice if they are created inside the expression of a co_await: braced values, lambdas
// that capture copies, and tasks chosen with `?:`. Create such a value in a line of its own:
//
//     const Order order{"tower", 3};
//     co_await shop.Buy(order);

namespace co_await_test {

bool CapturesCopies(const std::string& captures) {
    std::istringstream list(captures);
    for (std::string capture; std::getline(list >> std::ws, capture, ',');) {
        if (capture[0] != '&' && capture != "this") return true;
    }
    return false;
}

size_t EndOf(const std::string& code, size_t at, char opening, char closing) {
    int open = 0;
    do open += (code[at] == opening) - (code[at] == closing);
    while (open > 0 && ++at < code.size());
    return at;
}

// Looks in the expression at `at` for a value that g++ 12 would destroy twice. Returns its code, or "" if there is
// none.
std::string FindDestroyedTwice(const std::string& code, size_t at = 0) {
    char before = ' ';
    const size_t begin = code.find_first_not_of(' ', at);
    for (int depth = 0; at < code.size() && depth >= 0 && (depth > 0 || code[at] != ';'); ++at) {
        const char here = code[at];
        const bool afterName = std::isalnum(before) || before == '_';
        const bool afterBracket = before == ')' || before == ']';
        if (here == '{' && !afterBracket) return code.substr(at, 40);
        const bool choosesTask = code[begin] == '(' && at < EndOf(code, begin, '(', ')');
        if (here == '?' && (choosesTask || code[code.find_first_of("(:;", at)] == '(')) return code.substr(begin, 40);
        if (here == '[' && !afterName && !afterBracket) {
            if (CapturesCopies(code.substr(at + 1, code.find(']', at) - at - 1))) return code.substr(at, 40);
        }
        if (here == '{') at = EndOf(code, at, '{', '}');  // Skips the body of a lambda.
        if (here == '(' || here == '[') ++depth;
        if (here == ')' || here == ']') --depth;
        if (!std::isspace(here)) before = here;
    }
    return "";
}

TEST(CoAwait, BuildsNothingThatTheCompilerDestroysTwice) {
    const struct {
        const char* expression;
        const char* found;
    } cases[] = {{"shop.Buy({name, 3});", "{name, 3});"},
                 {"Retry(3, [&shop, name] { Buy(name); });", "[&shop, name] { Buy(name); });"},
                 {"(isOpen ? Buy() : Wait());", "(isOpen ? Buy() : Wait());"},
                 {"Retry(isOpen ? Buy() : Wait());", "Retry(isOpen ? Buy() : Wait());"},
                 {"(shop.*buy)(isOpen ? 3 : 0);", ""},
                 {"Retry(list[i], [this, &name] { return Order{name}; })) { Order{name}; }", ""}};
    for (const auto& [expression, found] : cases) EXPECT_EQ(FindDestroyedTwice(expression), found);

    for (const char* folder : {"src", "tests"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(SourceFolder() / folder)) {
            if (!file.is_regular_file() || file.path().filename() == "co_await_test.cpp") continue;
            std::ifstream stream(file.path());
            const std::string code{std::istreambuf_iterator<char>(stream), {}};
            for (size_t at = code.find("co_await "); at != std::string::npos; at = code.find("co_await ", at + 1)) {
                const bool inComment = code.find("//", code.rfind('\n', at) + 1) < at;
                EXPECT_EQ(inComment ? "" : FindDestroyedTwice(code, at + 8), "") << file.path();
            }
        }
    }
}

// Whether the coroutine awaits in a condition and has no local variable. If g++ 12 has compiled such a coroutine, it
// crashes when it is resumed. To avoid this, keep the answer in a variable:
//
//     const bool isOpen = co_await shop.IsOpen();
//     if (isOpen) Enter();
bool CrashesWhenItGoesOn(const std::string& function) {
    std::istringstream lines(function);
    bool awaits = false;
    for (std::string line; std::getline(lines >> std::ws, line);) {
        const size_t equals = line.find(" = ");
        const bool declares = equals != line.npos && line.find(' ') < equals;
        if (declares || line.starts_with("for (") || line.find('[') != line.npos) return false;
        if (line.starts_with("if (") || line.starts_with("while (")) {
            const size_t end = EndOf(line, line.find('('), '(', ')');
            awaits |= line.substr(0, end).find("co_await ") != line.npos;
        }
    }
    return awaits;
}

TEST(CoAwait, NoCoroutineHasNothingButACondition) {
    EXPECT_TRUE(CrashesWhenItGoesOn("Task<> Enter() {\n    if (co_await shop.IsOpen()) Go();"));
    EXPECT_FALSE(CrashesWhenItGoesOn("Task<> Enter() {\n    if (isOpen) co_await Go();"));
    for (const auto& file : std::filesystem::recursive_directory_iterator(SourceFolder() / "src")) {
        if (file.path().extension() != ".cpp") continue;
        std::ifstream stream(file.path());
        const std::string code{std::istreambuf_iterator<char>(stream), {}};
        for (size_t at = code.find("\nTask<"); at != std::string::npos; at = code.find("\nTask<", at + 1)) {
            const std::string function = code.substr(at + 1, code.find("\n}\n", at) - at);
            EXPECT_FALSE(CrashesWhenItGoesOn(function)) << file.path() << "\n" << function;
        }
    }
}

}  // namespace co_await_test
