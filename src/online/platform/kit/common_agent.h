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

// What the identity check and the builder of addresses are told about the game.
struct CommonConfig {
    std::string ChannelName;
    bool IsUseDefaultServerIP = false;
    std::vector<std::string> DefaultLoginIPs;
    std::string GameName, GameVersion;
    bool UseHttps = false;
    RECORD(CommonConfig, ChannelName, IsUseDefaultServerIP, DefaultLoginIPs, GameName, GameVersion, UseHttps)
};

// What they are told about the device. The host derives its own.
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

// Holds the app's configuration and wrapper.
class CommonAgent {
public:
    static constexpr std::string_view ConfigFile = "cmjax.bytes", BundleVersionFile = "bundleVersionData.txt";

    explicit CommonAgent(Scope& app);

    // Once: installs the packed configuration with the bundle's version, and the channel's name if one is given. Throws
    // when the file is damaged.
    void Init(std::string_view channelName = "");

    // Before one is set it is the default, and an error in the log. A second is refused without force.
    CommonConfig& Config();
    void SetConfig(std::optional<CommonConfig> config, bool force = false);
    const CommonWrapper& Wrapper();
    void SetWrapper(std::unique_ptr<CommonWrapper> wrapper, bool force = false);

    // Nullopt without a file.
    std::optional<CommonConfig> LoadCommonConfig() const;

    // Read once; a default where it cannot be.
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
