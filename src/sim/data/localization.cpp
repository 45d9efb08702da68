/*
 * Fills one map of sentences from packed files and builds texts from it in the current language.
 * Blocking and background loads share the same path: ReadConfigFile, SentencesOf, then Add. Add
 * replaces a sentence whose key exists already, so the order of loading decides which file wins.
 * The lookups by kind form a key with Of and end in GetLocalizedStr, which, like Translate,
 * searches through Find.
 */
#include "sim/data/localization.h"

#include "engine/files/folders.h"
#include "engine/record/json.h"
#include "engine/task/workers.h"
#include "sim/core/data_paths.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/text_colors.h"

void Localization::Load(const std::filesystem::path& file) { Add(SentencesOf(ReadConfigFile(file))); }

void Localization::LoadPacked(const std::filesystem::path& data) {
    Load(data / StaticFile);
    // Comes second so that its sentences replace those of StaticFile with the same key.
    Load(data / DynamicFile);
}

Task<> Localization::StartAsyncLoadingStatic(Workers& workers, const Folders& folders) {
    return LoadAsync(workers, folders.readOnly / StaticFile);
}

// For a key in both files the load that finishes last wins, so await the static one first if this
// file must prevail.
Task<> Localization::StartASyncLoadingDynamic(Workers& workers, const Folders& folders) {
    return LoadAsync(workers, DataPaths(folders.persistent).GetGameConfigPath() / DynamicFile);
}

// Takes the path by value because the coroutine can outlive the caller's temporary. The lambda
// captures nothing; _sentences changes only in Add, after the await.
Task<> Localization::LoadAsync(Workers& workers, std::filesystem::path file) {
    const auto read = [](const std::filesystem::path& path) { return SentencesOf(ReadConfigFile(path)); };
    Add(co_await workers.Run(read, std::move(file)));
}

std::vector<LocalizationSentence> Localization::SentencesOf(const ConfigFile& file) {
    if (file.config_list.empty()) throw JsonError("no texts");
    ConfigJsonType<LocalizationSentence> texts;
    ReadJson(file.config_list.front().content, texts, file.config_list.front().config_key);
    // A member isn't moved implicitly on return, so without std::move the whole list would be
    // copied.
    return std::move(texts.content);
}

void Localization::Add(const std::vector<LocalizationSentence>& sentences) {
    for (const LocalizationSentence& sentence : sentences) _sentences[sentence.key] = sentence;
}

// Never searches the inserted arguments, because they may contain "{PH}" themselves.
std::string Localization::GetLocalizedStr(std::string_view key, const Arguments& arguments) const {
    constexpr std::string_view Placeholder = "{PH}";
    const LocalizationSentence* sentence = Find(key);
    if (!sentence) return "{" + std::string(key) + "}";
    std::string_view rest = sentence->GetLocalizedStringByLanguage(_language);
    std::string text;
    for (const std::string& argument : arguments) {
        const size_t place = rest.find(Placeholder);
        // Spare arguments are dropped, and spare placeholders stay in the text: "{PH} of {PH}"
        // with only "3" gives "3 of {PH}".
        if (place == std::string_view::npos) break;
        text.append(rest.substr(0, place)).append(argument);
        rest.remove_prefix(place + Placeholder.size());
    }
    return text.append(rest);
}

std::string Localization::Translate(std::string_view chinese, const Arguments& arguments) const {
    const LocalizationSentence* sentence = Find(chinese);
    // An unknown text stays Chinese but still gets its arguments.
    std::string_view rest = sentence ? sentence->GetLocalizedStringByLanguage(_language) : chinese;
    std::string text;
    while (!rest.empty()) {
        // The cast turns a character below '0' into a huge number, so one comparison rejects it
        // too. With two arguments "{1}" is replaced, while "{2}" is copied character by character.
        const bool isPlaceholder =
            rest.size() >= 3 && rest[0] == '{' && rest[2] == '}' && size_t(rest[1] - '0') < arguments.size();
        text += isPlaceholder ? arguments[size_t(rest[1] - '0')] : rest.substr(0, 1);
        rest.remove_prefix(isPlaceholder ? 3 : 1);
    }
    return text;
}

const LocalizationSentence* Localization::Find(std::string_view key) const {
    // The map's std::less<> allows a search by string_view without building a string.
    const auto found = _sentences.find(key);
    return found == _sentences.end() ? nullptr : &found->second;
}

std::string Localization::GetIssueStateDescriptionByKey(int key, int count) const {
    return Of("game_issue_state_", key, {std::to_string(count)});
}

std::string Localization::GetTaskDescByTaskKey(std::string_view key, int currentCount, int targetCount) const {
    const bool enough = currentCount >= targetCount;
    return Of("task_desc_", key,
              {Miscs::SetEnoughColor(currentCount, enough), Miscs::SetEnoughColor(targetCount, enough)});
}

std::string Localization::GetBuildBuildingTaskDescByTaskKey(std::string buildingName, int currentCount,
                                                            int targetCount) const {
    const bool enough = currentCount >= targetCount;
    return GetLocalizedStr("task_desc_build_building",
                           {std::move(buildingName), Miscs::SetEnoughColor(currentCount, enough),
                            Miscs::SetEnoughColor(targetCount, enough)});
}

std::string Localization::Of(std::string_view prefix, std::string_view key, const Arguments& arguments) const {
    return GetLocalizedStr(std::string(prefix).append(key), arguments);
}

std::string Localization::Of(std::string_view prefix, int number, const Arguments& arguments) const {
    return Of(prefix, std::to_string(number), arguments);
}
