#pragma once

#include <array>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "online/platform/http/http_client.h"

// The identity that every request to the services contains.
class SdkContext {
public:
    static SdkContext From(Scope& app, std::string distroId, std::string gameLang, std::string version,
                           std::string gameId);

    // Adds the identity's headers to `client`. The setters below update these headers, so don't call them after
    // `client` is destroyed.
    HttpClient& PrepareHttpClient(HttpClient& client);

    const std::string& DistroId() const { return _values[Distro]; }
    const std::string& UniqueId() const { return _values[Unique]; }
    const std::string& Locale() const { return _values[DeviceLocale]; }
    const std::string& GameVersion() const { return _values[Version]; }
    const std::string& GameId() const { return _values[Game]; }
    const std::string& SDKVersion() const { return _values[Sdk]; }
    const std::string& GameLang() const { return _gameLang; }
    const std::string& Token() const { return _token; }

    void SetDistroId(std::string id) { Set(Distro, std::move(id)); }
    void SetUniqueId(std::string id) { Set(Unique, std::move(id)); }
    void SetLocale(std::string locale) { Set(DeviceLocale, std::move(locale)); }
    void SetGameVersion(std::string version) { Set(Version, std::move(version)); }
    void SetGameId(std::string id) { Set(Game, std::move(id)); }
    void SetSDKVersion(std::string version) { Set(Sdk, std::move(version)); }
    void SetGameLang(std::string language);  // The language's name, such as "Chinese".
    void SetToken(std::string token);        // Empty if no player is signed in.

private:
    // The places in `_values`. Each of these values is sent in a header of its own.
    enum Value { Distro, Unique, DeviceLocale, Version, Game, Sdk, ValueCount };

    explicit SdkContext(const Device& device) : _device(device) {}

    void Set(Value which, std::string value);

    const Device& _device;
    HttpHeaders* _headers = nullptr;
    std::array<std::string, ValueCount> _values;
    std::string _gameLang, _token;
};
