#include "engine/screen/shader_source.h"

#include <fmt/format.h>

#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/base/log.h"

namespace {

// The numbers of "vec4(1, 0.5, 0, 1)" or "2.5".
std::vector<float> Numbers(std::string text) {
    text.erase(0, text.find('(') + 1);
    for (char& letter : text) {
        if (letter == ',' || letter == ')' || letter == ';') letter = ' ';
    }
    std::istringstream stream(text);
    std::vector<float> numbers;
    for (float number; stream >> number;) numbers.push_back(number);
    return numbers;
}

}  // namespace

ShaderSource::ShaderSource(const std::filesystem::path& file) { Read(file, 0); }

ShaderSource ShaderSource::OfText(std::string text) {
    ShaderSource source;
    source._text = std::move(text);
    return source;
}

void ShaderSource::Read(const std::filesystem::path& file, int depth) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + ": no such shader");
    const std::string include = "#include \"";
    std::string line;
    for (int number = 1; std::getline(stream, line); ++number) {
        if (line.starts_with(include)) {
            Include({file, number}, line.substr(include.size(), line.rfind('"') - include.size()), depth + 1);
        } else {
            _text += TakePreset(TakeSwitch(line)) + "\n";
            _origins.push_back({file, number});
        }
    }
}

void ShaderSource::Include(const Origin& origin, const std::string& name, int depth) {
    constexpr int DeepestInclude = 16;
    const std::filesystem::path file = origin.file.parent_path() / name;
    const auto mistake = [&](const char* what) {
        return std::runtime_error(fmt::format("{}:{}: {} {}", origin.file.string(), origin.line, name, what));
    };
    if (!std::filesystem::is_regular_file(file)) throw mistake("is missing");
    if (depth > DeepestInclude) throw mistake("includes itself");
    _includes.push_back(file);
    Read(file, depth);
}

std::string ShaderSource::TakeSwitch(const std::string& line) {
    std::istringstream words(line);
    std::string word, name;
    if (!(words >> word >> name) || word != "#switch") return line;
    ShaderSwitch& added = _switches.emplace_back(ShaderSwitch{name, {}});
    while (words >> word) added.values.emplace_back(std::string_view(word));
    return "";
}

std::string ShaderSource::TakePreset(const std::string& line) {
    const size_t equals = line.find(" = ");
    if (equals == line.npos || !(line.starts_with("uniform ") || line.starts_with("in "))) return line;
    const size_t name = line.rfind(' ', equals - 1) + 1;
    _presets[line.substr(name, equals - name)] = Numbers(line.substr(equals + 3));
    return line.substr(0, equals) + ";";
}

std::vector<float> ShaderSource::PresetOf(const std::string& name) const {
    const auto known = _presets.find(name);
    if (known == _presets.end()) return {};
    const std::vector<float>& numbers = known->second;
    return numbers.size() == 1 ? std::vector<float>(4, numbers[0]) : numbers;  // "vec4(1)" means all four.
}

std::string ShaderSource::Explain(const std::string& messages) const {
    // In "0:27(22): error: ..." and in "ERROR: 0:27: ...", the line is 27.
    const std::string first = messages.substr(0, messages.find('\n'));
    const size_t place = first.find("0:");
    size_t line = 0;
    if (place == first.npos || std::sscanf(first.c_str() + place, "0:%zu", &line) != 1 || line < 1 ||
        line > _origins.size()) {
        return first;
    }
    const Origin& origin = _origins[line - 1];
    return fmt::format("{}:{}{}", origin.file.string(), origin.line, first.substr(first.find(':', place + 2)));
}

ShaderSources ReadShaders(const std::filesystem::path& folder) {
    ShaderSources sources;
    std::error_code absent;
    for (const auto& file : std::filesystem::directory_iterator(folder, absent)) {
        try {
            sources.emplace(file.path().stem().string(), ShaderSource(file));
        } catch (const std::runtime_error& mistake) {
            LogError("{}", mistake.what());
        }
    }
    return sources;
}
