#pragma once

#include <array>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/wire_json.h"

// A text in English and in Chinese.
using Bilingual = std::array<std::string, 2>;

// The files of content/server. They are read once.
class ServerContent {
public:
    using Files = std::map<std::string, std::string, std::less<>>;

    explicit ServerContent(const std::filesystem::path& folder);

    // The contents of all files, by their path inside content/server.
    const Files& AllFiles() const { return _files; }

    // Words that players may not write to others, in lower case.
    const std::vector<std::string>& SensitiveWords() const { return _sensitiveWords; }

    // These three throw if the file or text is missing or unreadable.
    const std::string& File(std::string_view path) const;
    const Bilingual& Text(const std::string& key) const;
    template <typename T>
    T Read(std::string_view path) const {
        T value;
        ReadJson(File(path), value, WireJson, path);
        return value;
    }

private:
    Files _files;
    OrderedMap<std::string, Bilingual> _texts;
    std::vector<std::string> _sensitiveWords;
};
