/*
 * Names the SDK packages and stores their configurations as plain JSON and the player's states as
 * encrypted JSON. VantorSdkConfigs keeps what it loaded, while VantorStates::GetStates reads the
 * file at each call and returns a copy, so changes last only after SaveStates.
 */
#include "online/platform/kit/config/vantor_sdk.h"

#include "engine/base/scope.h"
#include "engine/files/paths.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

namespace {

constexpr std::string_view SdkConfigsFile = "Build/vantor_sdk_configs.json", VantorStatesFile = "vantor_state";

// The JSON layout of VantorSdkInfo, with both names derived from the other two fields on writing.
struct WrittenSdkInfo {
    VantorSdkType sdkType{};
    std::optional<std::string> version;
    std::string name, nameWithVersion;
    RECORD(WrittenSdkInfo, sdkType, version, Named(name, "VantorPackageName"),
           Named(nameWithVersion, "VantorPackageNameWithVersion"))
};

}  // namespace

std::string VantorSdkInfo::GetVantorPackageName(VantorSdkType type) {
    return "com.pandrel.sdk.wrapper." + Miscs::ToLower(EnumName(type));
}

std::string VantorSdkInfo::VantorPackageNameWithVersion() const {
    return !version || Miscs::Trim(*version).empty() ? VantorPackageName() : VantorPackageName() + "@" + *version;
}

void JsonForm<VantorSdkInfo>::Write(JsonWriter& json, const VantorSdkInfo& info) {
    WriteValue(json, WrittenSdkInfo{info.sdkType, info.version, info.VantorPackageName(),
                                    info.VantorPackageNameWithVersion()});
}

void JsonForm<VantorSdkInfo>::Read(JsonReader& json, VantorSdkInfo& info) {
    WrittenSdkInfo written;
    ReadValue(json, written);
    info = {written.sdkType, written.version};
}

VantorSdkConfigs::VantorSdkConfigs(Scope& app) : _files(app.Get<DataHelper>()) {}

const VantorSdkConfig* VantorSdkConfigs::GetConfig(VantorSdkType type) {
    if (type == VantorSdkType::None) return nullptr;
    const std::filesystem::path file = _files.PersistentPath(SdkConfigsFile);
    // An empty map means not loaded, so a missing or damaged file is tried again at the next
    // lookup.
    if (_configs.Empty() && _files.Exists(file))
        _configs = JsonUtil::LoadJson<Configs>(_files, file).value_or(Configs());
    return _configs.Find(type);
}

void VantorSdkConfigs::CacheConfigBeforeBuild() {
    // Makes the first GetConfig below read the file again. Entries of undeclared types are then
    // dropped, as the loop asks only for declared ones.
    _configs.Clear();
    Configs known;
    for (const auto& member : DeclarationOf(VantorSdkType()).Members()) {
        const auto type = VantorSdkType(member.value);
        if (const VantorSdkConfig* config = GetConfig(type)) known.TryAdd(type, *config);
    }
    _configs = std::move(known);
    JsonUtil::SaveJson(_files, _configs, _files.PersistentPath(SdkConfigsFile));
}

VantorStates VantorStates::GetStates(const DataHelper& files) {
    const std::filesystem::path file = files.InternalPath(VantorStatesFile);
    if (auto stored = JsonUtil::LoadJsonWithCrypt<VantorStates>(files, file, Settings::DistributionKey)) return *stored;
    // Must come before SaveStates, which writes to the same path.
    KeepAsDamaged(file);
    VantorStates states;
    states.SaveStates(files);
    return states;
}

void VantorStates::SaveStates(const DataHelper& files) const {
    JsonUtil::SaveJsonWithCrypt(files, *this, files.InternalPath(VantorStatesFile), Settings::DistributionKey);
}

void VantorStates::ClearStates(const DataHelper& files) {
    // Both privacy flags keep their values.
    States.Clear();
    SaveStates(files);
}
