/*
 * Describes the identity service as data: structs for the JSON bodies, and constants that tie a
 * request type, a reply type and a path together. The RECORD line of a struct lists its JSON
 * fields, so a new member has to be added there too. A new call needs its structs, a constant made
 * with Post and a method in IdcheckClient.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

namespace Idcheck {

// UNKNOWN comes first, so a `Status{}` that nothing has filled in starts as UNKNOWN and not as
// PASS.
ENUM_BY_NAME(ValidateStatus, UNKNOWN, PASS, REJECT, PENDING, PERMISSIVE);
ENUM_BY_NAME(EventType, UNKNOWN, SessionBegin, SessionEnd);

struct UserIdentity {
    std::string Name, Gender;
    // Dates before 1970 are negative: -86400 is 31 December 1969. As 0 is a real date too, the
    // value alone cannot show that a birthday is missing.
    int64_t Birthday = 0;  // In Unix seconds.
    std::string Province, City;
    ValidateStatus Status{};
    int Changes = 0;  // How many times the player may still change his identity.
    // Not listed in RECORD, unlike the other members. Its values are kept as raw JSON.
    OrderedMap<std::string, RawJson> AdditionalProperties;
    RECORD(UserIdentity, Required(Name), Required(Gender), Required(Birthday), Required(Province), Required(City),
           Required(Status), Required(Changes))
};

struct ValidateRequest {
    std::optional<std::string> Idcard, Name;
    int Waitms = 0;  // How long the caller waits for the result, in milliseconds. The server ignores it.
    RECORD(ValidateRequest, Idcard, Name, Waitms)
};

struct ValidateResponse {
    // This status is separate from the one inside User. User can be absent whatever the status is,
    // so check it before reading the identity.
    ValidateStatus Status{};
    std::optional<UserIdentity> User;
    RECORD(ValidateResponse, Status, User)
};

struct GetIdentityResponse {
    std::optional<UserIdentity> User;
    RECORD(GetIdentityResponse, User)
};

struct NotifyUserSessionRequest {
    std::optional<std::string> Sessionid;
    // Starts as UNKNOWN, so the sender has to set it to say whether the session begins or ends.
    EventType Type{};
    std::optional<std::string> Deviceid;
    RECORD(NotifyUserSessionRequest, Sessionid, Type, Deviceid)
};

struct SessionHeartBeatRequest {
    std::optional<std::string> Sessionid, Deviceid;
    RECORD(SessionHeartBeatRequest, Sessionid, Deviceid)
};

struct GetPurchasedAmountResponse {
    // A float holds whole numbers exactly only up to 16777216; larger amounts may be rounded.
    float Amount = 0;
    RECORD(GetPurchasedAmountResponse, Amount)
};

struct GameTimeReportRequest {
    int64_t Seconds = 0;
    std::optional<std::string> Country;
    RECORD(GameTimeReportRequest, Seconds, Country)
};

struct GetGameTimeRequest {
    std::optional<std::string> Country;
    RECORD(GetGameTimeRequest, Country)
};

struct GetGameTimeResponse {
    int64_t Seconds = 0;
    RECORD(GetGameTimeResponse, Seconds)
};

// Messages with VN are for Vietnam, which also requires contact details.
struct VNUserIdentity {
    std::string UserName, FullName, Address, Email, PhoneNumber, IdentifyNumber;
    int64_t Birthday = 0;
    std::string DeviceRegister;
    // AgreeTermTime is the only listed field without Required, so 0 can also mean that the reply
    // did not contain it.
    int64_t AgreeTermTime = 0, RegistrationTime = 0;
    std::string Ip;
    OrderedMap<std::string, RawJson> AdditionalProperties;
    RECORD(VNUserIdentity, Required(UserName), Required(FullName), Required(Address), Required(Email),
           Required(PhoneNumber), Required(IdentifyNumber), Required(Birthday), Required(DeviceRegister), AgreeTermTime,
           Required(RegistrationTime), Required(Ip))
};

struct ValidateVNRequest {
    std::optional<std::string> UserName, FullName, Address, Email, PhoneNumber, IdentifyNumber;
    // The texts can be absent, but this number and AgreeTermTime cannot: if the caller leaves them
    // unset, they are 0.
    int64_t Birthday = 0;
    std::optional<std::string> DeviceRegister;
    int64_t AgreeTermTime = 0;
    RECORD(ValidateVNRequest, UserName, FullName, Address, Email, PhoneNumber, IdentifyNumber, Birthday, DeviceRegister,
           AgreeTermTime)
};

struct ValidateVNResponse {
    ValidateStatus Status{};
    std::optional<VNUserIdentity> User;
    RECORD(ValidateVNResponse, Status, User)
};

struct GetIdentityVNResponse {
    std::optional<VNUserIdentity> User;
    RECORD(GetIdentityVNResponse, User)
};

// An operation that is tried even if the device seems to be offline.
template <typename Request, typename Reply>
constexpr auto Post(std::string_view path) {
    // Operations that only read use POST as well, so the HTTP method does not tell them apart.
    // They carry ReadingOnly instead, and a new reading operation needs that mark too.
    return Operation<Request, Reply>(HttpMethod::Post, path).TriedOffline();
}

// Both identity lookups pass this text to NotFoundAs, so a missing identity reads the same in
// either.
inline constexpr std::string_view NoIdentity = "用户不存在或用户身份证号为空";

inline constexpr auto Validate = Post<ValidateRequest, ValidateResponse>("/Idcheck/Validate");
inline constexpr auto GetIdentity =
    Post<Nothing, GetIdentityResponse>("/Idcheck/GetIdentity").ReadingOnly().NotFoundAs(NoIdentity);
inline constexpr auto NotifyUserSession = Post<NotifyUserSessionRequest, Nothing>("/Idcheck/NotifyUserSession");
inline constexpr auto SessionHeartBeat = Post<SessionHeartBeatRequest, Nothing>("/Idcheck/SessionHeartBeat");
inline constexpr auto GetPurchasedAmount =
    Post<Nothing, GetPurchasedAmountResponse>("/Idcheck/GetPurchasedAmount").ReadingOnly();
inline constexpr auto GameTimeReport = Post<GameTimeReportRequest, Nothing>("/Idcheck/GameTimeReport");
inline constexpr auto GetGameTime = Post<GetGameTimeRequest, GetGameTimeResponse>("/Idcheck/GetGameTime").ReadingOnly();
inline constexpr auto ValidateVN = Post<ValidateVNRequest, ValidateVNResponse>("/Idcheck/ValidateVN");
inline constexpr auto GetIdentityVN =
    Post<Nothing, GetIdentityVNResponse>("/Idcheck/GetIdentityVN").ReadingOnly().NotFoundAs(NoIdentity);

}  // namespace Idcheck
