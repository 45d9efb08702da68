#include <cstdio>
#include <exception>

#include "packer/pack.h"

// packer CONTENT DATA: see pack.h.
int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("packer CONTENT DATA\n", stderr);
        return 2;
    }
    try {
        const std::vector<std::string> problems = PackContent(arguments[1], arguments[2]);
        for (const std::string& problem : problems) std::fprintf(stderr, "%s\n", problem.c_str());
        return problems.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
