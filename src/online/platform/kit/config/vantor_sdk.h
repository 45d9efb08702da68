#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/platform/kit/config/sdk_types.h"

class DataHelper;
class Scope;

// A package that a build brings along.
struct VantorSdkInfo {
    VantorSdkType sdkType{};
    std::optional<std::string> version;

    static std::string GetVantorPackageName(VantorSdkType type);
    std::string VantorPackageName() const { return GetVantorPackageName(sdkType); }
    std::string VantorPackageNameWithVersion() const;
    std::vector<std::string> GetAndroidDependencies() const { return {}; }

    bool operator==(const VantorSdkInfo&) const = default;
};

// A package in JSON. Its two package names are written too, and passed over when it is read.
template <>
struct JsonForm<VantorSdkInfo> {
    static void Write(JsonWriter& json, const VantorSdkInfo& info);
    static void Read(JsonReader& json, VantorSdkInfo& info);
};

struct VantorSdkConfig {
    VantorSdkType sdkType{};
    std::vector<std::string> gradleDependencies;
    RECORD(VantorSdkConfig, sdkType, gradleDependencies)
};

// The configurations of the packages, from the file in which a build caches them.
class VantorSdkConfigs {
public:
    explicit VantorSdkConfigs(Scope& app);

    const VantorSdkConfig* GetConfig(VantorSdkType type);
    void CacheConfigBeforeBuild();

private:
    using Configs = OrderedMap<VantorSdkType, VantorSdkConfig>;

    const DataHelper& _files;
    Configs _configs;
};

// A small enciphered file of the kit in the private folder.
struct VantorStates {
    bool NeedAgreePrivatePolicy = false;
    bool HasAgreePrivatePolicy = false;
    OrderedMap<std::string, std::string> States;

    // New ones, saved at once, where they are missing; a damaged file is kept as ".damaged". Throws when the file
    // cannot be opened just now.
    static VantorStates GetStates(const DataHelper& files);
    void SaveStates(const DataHelper& files) const;
    void ClearStates(const DataHelper& files);

    RECORD(VantorStates, NeedAgreePrivatePolicy, HasAgreePrivatePolicy, States)
};
