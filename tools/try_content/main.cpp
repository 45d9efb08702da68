#include <fmt/format.h>

#include "engine/program/program.h"
#include "try_content/content_trial.h"

namespace {

constexpr std::string_view Usage = R"(try_content: makes every template and compiles every shader, as the game would
  DATA  the folder that the packer wrote
Exits with 1 if the content has mistakes, and lists them.)";

int Run(const Options& options) {
    const std::vector<std::string> problems = TryContent(options.Text("DATA"));
    for (const std::string& problem : problems) fmt::print(stderr, "{}\n", problem);
    return problems.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
