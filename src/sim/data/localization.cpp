#include "sim/data/localization.h"

#include "engine/record/json.h"
#include "sim/data/config_file.h"

void Localization::Load(const std::filesystem::path& path) {
    const ConfigFile file = ReadConfigFile(path);
    if (file.config_list.empty()) throw JsonError(path.filename().string() + ": no texts");
    ConfigJsonType<LocalizationSentence> texts;
    ReadJson(file.config_list.front().content, texts, path.filename().string());
    for (LocalizationSentence& sentence : texts.content) _sentences[sentence.key] = sentence;
}

std::string Localization::GetLocalizedStr(std::string_view key, const std::vector<std::string>& arguments) const {
    constexpr std::string_view Placeholder = "{PH}";
    const LocalizationSentence* sentence = Find(key);
    if (!sentence) return "{" + std::string(key) + "}";
    std::string_view rest = _language == "chinese" ? sentence->chinese : sentence->english;
    std::string text;
    for (const std::string& argument : arguments) {
        const size_t place = rest.find(Placeholder);
        if (place == std::string_view::npos) break;
        text.append(rest.substr(0, place)).append(argument);
        rest.remove_prefix(place + Placeholder.size());
    }
    return text.append(rest);
}

const LocalizationSentence* Localization::Find(std::string_view key) const {
    const auto found = _sentences.find(key);
    return found == _sentences.end() ? nullptr : &found->second;
}
