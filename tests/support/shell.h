#pragma once

#include <sys/wait.h>

#include <cstdio>
#include <filesystem>
#include <string>

struct ShellResult {
    int exitCode = 0;
    std::string output;
};

// Runs a shell command and waits for its end. Captures only its standard output.
inline ShellResult RunShell(const std::string& command) {
    ShellResult result;
    FILE* pipe = popen(command.c_str(), "r");
    for (int byte; (byte = fgetc(pipe)) != EOF;) result.output += char(byte);
    const int status = pclose(pipe);
    result.exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    return result;
}

// The path as one word of a shell command.
inline std::string Quoted(const std::filesystem::path& path) {
    std::string word = path;
    for (size_t at = 0; (at = word.find('\'', at)) != word.npos; at += 4) word.replace(at, 1, R"('\'')");
    return '\'' + word + '\'';
}
