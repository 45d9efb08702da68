#include <fmt/core.h>

#include "engine/program/program.h"
#include "packer/pack.h"

namespace {

constexpr std::string_view Usage = R"(pack: checks what people edit and packs it for the game
  CONTENT  the folder to read
  DATA     the folder to write
Ends with 1 if something is wrong with the content, and lists it.)";

int Run(const Options& options) {
    const std::vector<std::string> problems = PackContent(options.Text("CONTENT"), options.Text("DATA"));
    for (const std::string& problem : problems) fmt::print(stderr, "{}\n", problem);
    return problems.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
