#include "packer/texts.h"

#include <algorithm>
#include <set>

#include "engine/record/json.h"
#include "packer/cells.h"
#include "packer/recipe_values.h"
#include "packer/source_file.h"
#include "sim/data/localization.h"
#include "sim/data/tables/config_file.h"

namespace {

using Sentences = ConfigJsonType<LocalizationSentence>;

bool IsChineseKey(std::string_view key) {
    return std::ranges::any_of(key, [](char byte) { return uint8_t(byte) > 127; });
}

// Reads an entry such as "resource_name_wood": ["Wood", "木材"].
LocalizationSentence ReadKeyedSentence(const std::string& key, const rapidjson::Value& json) {
    const bool both = json.IsArray() && json.Size() == 2 && json[0].IsString() && json[1].IsString();
    if (!both) throw CellError("write it as [\"English\", \"中文\"]");
    LocalizationSentence sentence{key, json[0].GetString(), json[1].GetString()};
    if (sentence.english.empty() != sentence.chinese.empty()) throw CellError("a language is missing");
    if (CountPlaceholders(sentence.english) != CountPlaceholders(sentence.chinese))
        throw CellError("both languages need the same number of {PH}");
    return sentence;
}

// Reads an entry such as "{0}秒": "{0} s".
LocalizationSentence ReadTranslation(const std::string& chinese, const rapidjson::Value& json) {
    if (!json.IsString() || json.GetStringLength() == 0) throw CellError("write it as \"中文\": \"English\"");
    const std::string english = json.GetString();
    for (char digit = '0'; digit <= '9'; ++digit) {
        const std::string placeholder = {'{', digit, '}'};
        if ((chinese.find(placeholder) == chinese.npos) != (english.find(placeholder) == english.npos))
            throw CellError("only one language has " + placeholder);
    }
    return {chinese, english, chinese};
}

void WriteSentences(const std::filesystem::path& file, const Sentences& sentences) {
    WriteConfigFile(file, {{{"localization", "", WriteJson(sentences)}}});
}

}  // namespace

int CountPlaceholders(std::string_view text) {
    int count = 0;
    for (size_t place = 0; (place = text.find("{PH}", place)) != text.npos; ++place) ++count;
    return count;
}

void PackTexts(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems) {
    Sentences ofProgram, ofData;
    std::set<std::string> keys;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        Sentences& sentences = *path.lexically_relative(source).begin() == "static" ? ofProgram : ofData;
        ForEachRecipe(source, path, problems, [&](const std::string& key, const rapidjson::Value& json) {
            if (!keys.insert(key).second) throw CellError("the key stands twice");
            sentences.content.push_back((IsChineseKey(key) ? ReadTranslation : ReadKeyedSentence)(key, json));
        });
    }
    WriteSentences(data / Localization::StaticFile, ofProgram);
    WriteSentences(data / Localization::DynamicFile, ofData);
}
