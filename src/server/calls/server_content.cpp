#include "server/calls/server_content.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/files/files.h"

ServerContent::ServerContent(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (std::optional<std::string> content = ReadFile(entry.path()))
            _files.emplace(entry.path().lexically_relative(folder).generic_string(), std::move(*content));
    }
    _texts = Read<decltype(_texts)>("texts.json");
    _sensitiveWords = Read<decltype(_sensitiveWords)>("sensitive_words.json");
}

const std::string& ServerContent::File(std::string_view path) const {
    const auto found = _files.find(path);
    if (found == _files.end()) throw std::runtime_error(fmt::format("the server's content lacks {}", path));
    return found->second;
}

const Bilingual& ServerContent::Text(const std::string& key) const {
    const Bilingual* text = _texts.Find(key);
    if (!text) throw std::runtime_error("the server's content lacks the text " + key);
    return *text;
}
