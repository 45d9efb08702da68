#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

struct LocalizationSentence {
    std::string key;
    std::string english, chinese;
    RECORD(LocalizationSentence, key, english, chinese)
};

// The texts that a player reads, by their keys. The app has one Localization.
class Localization {
public:
    // Adds the sentences of a packed file; they take the place of those with the same keys.
    // Throws when anything in the file is damaged, and then adds none.
    void Load(const std::filesystem::path& file);

    // "chinese" at first; every other name gives English.
    void SetLanguage(std::string language) { _language = std::move(language); }
    const std::string& GetLanguage() const { return _language; }

    // The sentence with each {PH} in turn replaced by an argument; "{key}" when there is none.
    std::string GetLocalizedStr(std::string_view key, const std::vector<std::string>& arguments = {}) const;

    // In both languages; null when there is none.
    const LocalizationSentence* Find(std::string_view key) const;

private:
    std::map<std::string, LocalizationSentence, std::less<>> _sentences;
    std::string _language = "chinese";
};
