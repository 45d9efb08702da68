#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

class DataHelper;
class Device;
class KitLog;
class Scope;

// Information about the game for the identity check and for server addresses.
struct CommonConfig {
    std::string ChannelName;
    bool IsUseDefaultServerIP = false;
    std::vector<std::string> DefaultLoginIPs;
    std::string GameName, GameVersion;
    bool UseHttps = false;
    RECORD(CommonConfig, ChannelName, IsUseDefaultServerIP, DefaultLoginIPs, GameName, GameVersion, UseHttps)
};

// Information about the device. The app derives its own class.
class CommonWrapper {
public:
    explicit CommonWrapper(const Device& device) : _device(device) {}
    virtual ~CommonWrapper() = default;

    virtual std::string DeviceId() const { return "default_device_id"; }
    virtual std::string ChannelName_DeviceId() const { return ""; }
    virtual std::string LanguageCode() const { return ""; }
    virtual bool IsNetworkReachability() const;

    std::string ToString() const;

private:
    const Device& _device;
};

struct CurrentBundleVersion {
    std::string version;
    int bundleVersionCode = 0;
    RECORD(CurrentBundleVersion, version, bundleVersionCode)
};

class CommonAgent {
public:
    static constexpr std::string_view ConfigFile = "cmjax.bytes", BundleVersionFile = "bundleVersionData.txt";

    explicit CommonAgent(Scope& app);

    // Loads the encrypted configuration file. Throws if it is damaged.
    void Init(std::string_view channelName = "");

    CommonConfig& Config();
    void SetConfig(std::optional<CommonConfig> config, bool force = false);  // Only `force` replaces an old one.
    const CommonWrapper& Wrapper();
    void SetWrapper(std::unique_ptr<CommonWrapper> wrapper, bool force = false);  // Only `force` replaces an old one.

    // Nullopt if there is no file.
    std::optional<CommonConfig> LoadCommonConfig() const;

    // Reads the file once. Returns a default if that fails.
    const CurrentBundleVersion& currentBundleVersion();

private:
    const DataHelper& _files;
    const Device& _device;
    KitLog& _log;
    bool _isInit = false;
    std::optional<CommonConfig> _config;
    std::unique_ptr<CommonWrapper> _wrapper;
    std::optional<CurrentBundleVersion> _bundleVersion;
};
