#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/record/record.h"
#include "engine/task/task.h"

struct ConfigFile;
struct Folders;
class Workers;

struct LocalizationSentence {
    std::string key;
    std::string english, chinese;

    // Returns the English text for every name except "chinese".
    const std::string& GetLocalizedStringByLanguage(std::string_view language) const {
        return language == "chinese" ? chinese : english;
    }

    RECORD(LocalizationSentence, key, english, chinese)
};

// The texts of the game, by key. A match must not store them: each device has its own language.
class Localization : public Owner {
public:
    using Arguments = std::vector<std::string>;
    static constexpr std::string_view Chinese = "chinese", English = "english";

    // A server can send another DynamicFile.
    static constexpr std::string_view StaticFile = "Config/StaticLocalization.json", DynamicFile = "Localization.json";

    // Adds the sentences of a packed file. Throws if the file is damaged.
    void Load(const std::filesystem::path& file);

    // Loads StaticFile and DynamicFile from a folder that the packer has written.
    void LoadPacked(const std::filesystem::path& data);

    // SentencesOf throws if the file is damaged.
    static std::vector<LocalizationSentence> SentencesOf(const ConfigFile& file);
    void Add(const std::vector<LocalizationSentence>& sentences);

    // Like Load, but in the background.
    Task<> StartAsyncLoadingStatic(Workers& workers, const Folders& folders);
    Task<> StartASyncLoadingDynamic(Workers& workers, const Folders& folders);

    bool IsLoaded() const { return !_sentences.empty(); }

    void SetLanguage(std::string_view language) { _language = language; }
    const std::string& GetLanguage() const { return _language; }

    // Replaces each {PH} by the next argument. Returns "{key}" for an unknown key.
    std::string GetLocalizedStr(std::string_view key, const Arguments& arguments = {}) const;

    // Translates a Chinese text from the code. Replaces {0} to {9} by the arguments.
    std::string Translate(std::string_view chinese, const Arguments& arguments = {}) const;

    // Null if the key is unknown.
    const LocalizationSentence* Find(std::string_view key) const;

    std::string GetBuildingCategoryByKey(std::string_view key) const { return Of("building_cata_", key); }
    std::string GetBuildingNameByKey(std::string_view key) const { return Of("building_name_", key); }
    std::string GetBuildingIntroByKey(std::string_view key) const { return Of("building_intro_", key); }
    std::string GetBuildingRoastByKey(std::string_view key) const { return Of("building_roast_", key); }
    std::string GetBuildingTypeNameByType(int type) const { return Of("building_type_", type); }
    std::string GetBuildingFailedError(int error) const { return Of("building_failed_error_", error); }
    std::string GetBuildingDisasterNameByKey(std::string_view key) const { return Of("building_disaster_name_", key); }
    std::string GetResourceNameByKey(std::string_view key) const { return Of("resource_name_", key); }
    std::string GetResourceIntroByKey(std::string_view key) const { return Of("resource_intro_", key); }
    std::string GetNaturalResourceNameByKey(std::string_view key) const { return Of("map_resource_name_", key); }
    std::string GetNaturalResourceDescByKey(std::string_view key) const { return Of("map_resource_desc_", key); }
    std::string GetNaturalResourceRoastByKey(std::string_view key) const { return Of("map_resource_roast_", key); }
    std::string GetSoldierNameBykey(std::string_view key) const { return Of("soldier_name_", key); }
    std::string GetEnemyNameByKey(std::string_view key) const { return Of("enemy_name_", key); }
    std::string GetWeatherNameByKey(std::string_view key) const { return Of("weather_name_", key); }
    std::string GetCommodityNameByKey(std::string_view key) const { return Of("commodity_name_", key); }
    std::string GetCommodityDescByKey(std::string_view key) const { return Of("commodity_desc_", key); }
    std::string GetCommodityDetailDescByKey(std::string_view key) const { return Of("commodity_detail_desc_", key); }
    std::string GetScoreTitleByKey(std::string_view key) const { return Of("score_title_", key); }
    std::string GetBondTagName(std::string_view key) const { return Of("bond_tag_", key); }
    std::string GetDivisionNameByDivision(int division) const { return Of("division_name_", division); }
    std::string GetItemNameById(int itemId) const { return Of("item_name_", itemId); }
    std::string GetItemDescById(int itemId) const { return Of("item_desc_", itemId); }
    std::string GetQualityName(int quality) const { return Of("quality_name_", quality); }
    std::string GetDifficultyTitleByDifficulty(int level) const { return Of("game_difficulty_title_", level); }
    std::string GetDifficultyDescriptionByDifficulty(int level) const {
        return Of("game_difficulty_description_", level);
    }
    std::string GetIssueStateDescriptionByKey(int key, int count) const;

    // The counts are green if the task is done, otherwise red.
    std::string GetTaskDescByTaskKey(std::string_view key, int currentCount, int targetCount) const;
    std::string GetBuildBuildingTaskDescByTaskKey(std::string buildingName, int currentCount, int targetCount) const;

private:
    Task<> LoadAsync(Workers& workers, std::filesystem::path file);

    std::string Of(std::string_view prefix, std::string_view key, const Arguments& arguments = {}) const;
    std::string Of(std::string_view prefix, int number, const Arguments& arguments = {}) const;

    std::map<std::string, LocalizationSentence, std::less<>> _sentences;
    std::string _language{Chinese};
};
