#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/cipher/crypt_util.h"
#include "engine/files/files.h"
#include "engine/program/program.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/realname/records/real_name_config_manager.h"
#include "packer/source_file.h"

namespace {

constexpr std::string_view Usage = R"(pack_platform: checks the configurations of the services, and enciphers them
  CONTENT  the folder to read: content/platform
  DATA     the folder to write
Exits with 1 if they have mistakes, and lists them.)";

using PackedFiles = std::map<std::filesystem::path, std::string>;

constexpr std::string_view ShippedDistribution = "guest";

// Reports unknown names, because a misspelt setting would silently keep its default.
void CheckNamesAreKnown(const rapidjson::Value& source, const rapidjson::Value& taken, const std::string& file,
                        Problems& problems) {
    for (rapidjson::SizeType i = 0; source.IsArray() && taken.IsArray() && i < source.Size(); ++i)
        CheckNamesAreKnown(source[i], taken[i], file, problems);
    if (!source.IsObject() || !taken.IsObject()) return;
    for (const auto& member : source.GetObject()) {
        const auto known = taken.FindMember(member.name);
        if (known == taken.MemberEnd())
            problems.Add(file, "", member.name.GetString(), "is no setting here");
        else
            CheckNamesAreKnown(member.value, known->value, file, problems);
    }
}

template <typename Config>
Config ReadConfigSource(const std::filesystem::path& path, Problems& problems, JsonDialect dialect = PlainJson) {
    Config config;
    const rapidjson::Document source = ReadSource(path, problems);
    if (source.IsNull()) return config;
    const std::string file = path.filename();
    try {
        ReadJson(StrictJson(ReadSourceText(path)), config, dialect, file);
        rapidjson::Document taken;
        CheckNamesAreKnown(source, taken.Parse(WriteJson(config, dialect).c_str()), file, problems);
    } catch (const JsonError& error) {
        problems.AddLine(error.what());
    }
    return config;
}

void CheckGrantTypes(const GameConfig& game, const std::string& file, Problems& problems) {
    const auto kinds = game.GetAllGrantTypeKey().value_or(std::vector<UniversalSdkType>());
    if (kinds.empty() || std::ranges::count(kinds, UniversalSdkType::Unknown) > 0)
        problems.Add(file, "", "grantTypes", "should name one or more ways to sign in, such as Guest or Password");
}

PackedFiles PackConfigurations(const std::filesystem::path& source, Problems& problems) {
    const auto project = ReadConfigSource<ProjectConfig>(source / "project.json", problems);
    const auto common = ReadConfigSource<CommonConfig>(source / "common.json", problems);
    const auto bundle = ReadConfigSource<CurrentBundleVersion>(source / "version.json", problems);
    const auto realName = ReadConfigSource<VantorRealNameConfigData>(source / "realname.json", problems);
    PackedFiles files;
    files[SdkConfigManager::ProjectConfigFile] = CryptUtil::EncryptDES(JsonUtil::ToJson(project), Settings::ProjectKey);
    files[CommonAgent::ConfigFile] = DESCrypt::Encrypt(JsonUtil::ToJson(common), Settings::CommonConfigKey);
    files[CommonAgent::BundleVersionFile] = JsonUtil::ToJson(bundle);
    files[RealNameConfigManager::RealNameFile] = DESCrypt::Encrypt(JsonUtil::ToJson(realName), Settings::RealNameKey);

    for (const std::filesystem::path& path : JsonFilesIn(source / "distributions")) {
        const GameConfig game{project.gameId, project.gameName, bundle.version,
                              ReadConfigSource<DistroInfo>(path, problems, ConfigJson)};
        CheckGrantTypes(game, path.filename(), problems);
        if (!realName.Find(game.Distro.Id))
            problems.Add("realname.json", "", game.Distro.Id, "is a distribution without an entry here");
        const std::string packed = CryptUtil::EncryptDES(JsonUtil::ToJson(game), Settings::DistributionKey);
        files[SdkConfigManager::DistributionsFolder / path.filename().replace_extension(".bytes")] = packed;
        if (path.stem() == ShippedDistribution) files[SdkConfigManager::GameConfigFile] = packed;
    }
    if (!files.contains(SdkConfigManager::GameConfigFile))
        problems.Add(fmt::format("distributions/{}.json", ShippedDistribution), "", "", "is missing");
    return files;
}

int Run(const Options& options) {
    const std::filesystem::path source = options.Text("CONTENT"), data = options.Text("DATA");
    if (exists(data) && equivalent(source, data)) throw std::invalid_argument("DATA must be another folder");
    Problems problems;
    const PackedFiles files = PackConfigurations(source, problems);
    for (const std::string& problem : problems.Lines()) fmt::print(stderr, "{}\n", problem);
    if (!problems.Lines().empty()) return 1;
    remove_all(data / SdkConfigManager::DistributionsFolder);  // Removes the files of deleted distributions.
    for (const auto& [name, content] : files) WriteFile(data / name, content);
    return 0;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
