/*
 * Checks how command lines are read against a usage text, and what a program run returns and logs.
 * The usage text itself declares the arguments and options, so the tests build on one shared text.
 * Options takes the words without the program's name, whereas RunProgram takes an argument array
 * that starts with it.
 */
#include "engine/program/program.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/base/guarded.h"
#include "engine/base/log.h"

namespace program_test {

using testing::ElementsAre;
using testing::HasSubstr;
using Words = std::vector<std::string>;

constexpr std::string_view Usage = R"(paint: paints a picture
  PICTURE   where it goes,
            as a PNG
  --seed N  of the colours
  --night   after dark)";

TEST(Options, TakesWhatTheUsageDeclaresInAnyOrder) {
    // The added line declares a repeatable argument. PICTURE takes a.png, the first free word, and
    // hut and oak are left over for it.
    const Options options(fmt::format("{}\n  [NAME...]  what it shows", Usage),
                          Words{"--night", "a.png", "hut", "--seed", "7", "oak"});
    EXPECT_TRUE(options.Has("--night"));
    EXPECT_EQ(options.Text("PICTURE"), "a.png");
    EXPECT_EQ(options.Number("--seed", 1), 7);
    EXPECT_THAT(options.FurtherArguments(), ElementsAre("hut", "oak"));
    // An option that is not given yields the fallback passed to Number, here 3.
    EXPECT_EQ(Options(Usage, Words{"a.png"}).Number("--seed", 3), 3);
}

TEST(Options, NamesWhatIsWrong) {
    std::vector<std::pair<Words, std::string>> cases = {
        {{}, "PICTURE is missing"},
        {{"a.png", "b.png"}, "unexpected argument b.png"},
        {{"a.png", "--sed", "3"}, "unknown option --sed"},
        {{"a.png", "--seed"}, "--seed needs a value"},
        {{"a.png", "--seed", "--night"}, "--seed needs a value"},
        {{"a.png", "--seed", "1", "--seed", "2"}, "--seed is given twice"},
    };
    // The range passed below is 1 to 100, so 0 and 101 lie just outside it. The other texts
    // include ones that start or end like a number but are refused as a whole.
    for (const std::string number : {"1e6", "3x", "0", "-7", "101", "99999999999", " 3", ""}) {
        cases.push_back({{"a.png", "--seed", number}, "--seed needs a whole number from 1 to 100, not " + number});
    }
    for (const auto& wrong : cases) {
        // Parsing and reading the number share one lambda, so a case passes whichever of the two
        // steps throws.
        EXPECT_THAT([&] { Options(Usage, wrong.first).Number("--seed", 1, 1, 100); },
                    testing::ThrowsMessage<std::invalid_argument>(wrong.second));
    }
}

TEST(Program, ItsExitCodeTellsOfEveryFailure) {
    // The work returns 0 when it gets to its end, so another exit code can come only from the
    // watching.
    const auto exitCode = [](void (*work)()) {
        return RunWatchingErrors([&] {
            work();
            return 0;
        });
    };
    testing::internal::CaptureStderr();
    EXPECT_EQ(exitCode([] { LogWarning("little paint"); }), 0);
    // A thrown int carries no message, hence "unknown failure" below. Guarded stops it, yet the
    // exit code is 1. An exception that escapes gives 2.
    EXPECT_EQ(exitCode([] { Guarded("The brush", [] { throw 7; }); }), 1);
    EXPECT_EQ(exitCode([] { throw std::runtime_error("no canvas"); }), 2);
    EXPECT_THAT(
        testing::internal::GetCapturedStderr(),
        testing::AllOf(HasSubstr("little paint"), HasSubstr("The brush: unknown failure"), HasSubstr("no canvas")));
}

TEST(Program, PrintsTracesOnlyWhenAsked) {
    const auto printed = [](Words words) {
        // These pointers lead into `words`, which therefore has to outlive the call of RunProgram.
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        testing::internal::CaptureStderr();
        RunProgram(Usage, int(arguments.size()), arguments.data(), [](const Options&) {
            LogTrace("a stroke");
            LogInfo("done");
            return 0;
        });
        return testing::internal::GetCapturedStderr();
    };
    EXPECT_EQ(printed({"paint", "a.png"}), "done\n");
    // The usage text does not declare --verbose, yet it is accepted and lets the trace through.
    EXPECT_EQ(printed({"paint", "--verbose", "a.png"}), "a stroke\ndone\n");
}

}  // namespace program_test
