#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/platform/kit/config/sdk_types.h"

class DataHelper;
class Scope;

struct VantorSdkInfo {
    VantorSdkType sdkType{};
    std::optional<std::string> version;

    static std::string GetVantorPackageName(VantorSdkType type);
    std::string VantorPackageName() const { return GetVantorPackageName(sdkType); }
    std::string VantorPackageNameWithVersion() const;
    std::vector<std::string> GetAndroidDependencies() const { return {}; }

    bool operator==(const VantorSdkInfo&) const = default;
};

// Also writes the SDK's package names. Reading ignores them.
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

// The configurations of the SDK packages, loaded from a file on first use.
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

// Whether the player has agreed to the privacy policy, and other states. Stored encrypted.
struct VantorStates {
    bool NeedAgreePrivatePolicy = false;
    bool HasAgreePrivatePolicy = false;
    OrderedMap<std::string, std::string> States;

    // Creates and saves new states if the file is missing or damaged. Throws if it can't be opened.
    static VantorStates GetStates(const DataHelper& files);
    void SaveStates(const DataHelper& files) const;
    void ClearStates(const DataHelper& files);

    RECORD(VantorStates, NeedAgreePrivatePolicy, HasAgreePrivatePolicy, States)
};
