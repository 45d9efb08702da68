#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

// Requests that need no sign-in.

struct UtcNowResponse {
    std::string Time;  // Unix milliseconds as digits.
    RECORD(UtcNowResponse, Time)
};

namespace TimeApi {
inline constexpr Operation<Nothing, UtcNowResponse> UtcNow{HttpMethod::Get, "/Time/UtcNow"};
}

struct ConfigurationInfo {
    std::string GameVersion;
    std::string Configurations;  // JSON inside a string.
    RECORD(ConfigurationInfo, GameVersion, Configurations)
};

namespace ConfiguratorApi {
inline constexpr auto Configurations =
    Operation<Nothing, ConfigurationInfo>(HttpMethod::Post, "/Configurator/Configurations").ReadingOnly();
}

enum class AnnouncementMultiLangKind { Text, Link, Html };

struct AnnouncementOpenAPIModel {
    Guid Id;
    int AnnouncementKind = 0;
    DateTimeOffset AvailableSince;
    std::optional<DateTimeOffset> AvailableUntil;
    std::string MinimumGameVersion;
    ::AnnouncementMultiLangKind AnnouncementMultiLangKind{};
    std::string Title;
    std::string Payload;  // A JSON object of strings, inside a string.
    RECORD(AnnouncementOpenAPIModel, Id, AnnouncementKind, AvailableSince, AvailableUntil, MinimumGameVersion,
           AnnouncementMultiLangKind, Title, Payload)

    bool IsLiveAt(DateTimeOffset time) const { return AvailableSince <= time && time <= AvailableUntil.value_or(time); }
};

namespace AnnouncementApi {
inline constexpr Operation<Nothing, std::vector<AnnouncementOpenAPIModel>> Announcements{HttpMethod::Get,
                                                                                         "/Announcement/Announcements"};
}

struct Agreement {
    std::string Name;
    std::string Url;
    bool IsAuthorized = false;
    RECORD(Agreement, Name, Url, IsAuthorized)
};

// The agreements for the player. IsAuthorized marks those that need his consent.
struct AgreementInfo {
    std::string Id;
    std::string GameVersion;
    std::vector<Agreement> Agreements;
    std::optional<RawJson> ModalConfig;
    RECORD(AgreementInfo, Id, GameVersion, Agreements, ModalConfig)
};

namespace AgreementApi {
inline constexpr Operation<Nothing, AgreementInfo> AgreementsGet{HttpMethod::Get, "/Agreement/Agreements"};
inline constexpr auto AgreementsPost =
    Operation<Nothing, AgreementInfo>(HttpMethod::Post, "/Agreement/Agreements").ReadingOnly();
}  // namespace AgreementApi

// Whether a distribution lets players sign in.
struct DistroSetting {
    bool AllowLogin = true;
    std::string LoginDenyMessage;
    bool AllowNewPlayer = true;
    std::string NewPlayerDenyMessage;
    RECORD(DistroSetting, Named(AllowLogin, "AllowLogin"), Named(LoginDenyMessage, "LoginDenyMessage"),
           Named(AllowNewPlayer, "AllowNewPlayer"), Named(NewPlayerDenyMessage, "NewPlayerDenyMessage"))
};

namespace DistroApi {
inline constexpr auto Setting =
    Operation<Nothing, DistroSetting>(HttpMethod::Post, "/Distro/Setting").ReadingOnly().TriedOffline();
}
