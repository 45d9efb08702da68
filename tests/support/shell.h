#pragma once

#include <sys/wait.h>

#include <cstdio>
#include <string>

struct ShellResult {
    int exitCode = 0;
    std::string output;
};

// Runs another program to its end, for tests that compare ours with it.
inline ShellResult RunShell(const std::string& command) {
    ShellResult result;
    FILE* pipe = popen(command.c_str(), "r");
    for (int byte; (byte = fgetc(pipe)) != EOF;) result.output += char(byte);
    const int status = pclose(pipe);
    result.exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    return result;
}
