/*
 * Runs the packer from the command line: Run() packs the folder CONTENT into DATA, prints each
 * problem on its own line to stderr, and returns 0 only if there were none.
 */
#include <fmt/format.h>

#include "engine/program/program.h"
#include "packer/pack.h"

namespace {

constexpr std::string_view Usage = R"(pack: checks the content and packs it for the game
  CONTENT  the folder to read: content
  DATA     the folder to write
Exits with 1 if the content has mistakes, and lists them.)";

int Run(const Options& options) {
    const std::vector<std::string> problems = PackContent(options.Text("CONTENT"), options.Text("DATA"));
    for (const std::string& problem : problems) fmt::print(stderr, "{}\n", problem);
    return problems.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
