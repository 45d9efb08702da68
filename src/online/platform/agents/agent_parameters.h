#pragma once

#include <exception>
#include <optional>
#include <string>
#include <utility>

#include "engine/record/wire_json.h"

// The ToString functions of ParamLogin and ParamPay leave out tokens.

struct SdkError {
    std::string errorCode, message = "";
    std::exception_ptr exception = nullptr;
};

struct ParamLogin {
    std::string name, token, uid, email, extra;

    std::string ToString() const;
};

struct ParamPay {
    std::string orderId, productId, purchaseToken, channelOrderId, extra;
    DateTimeOffset dateTimeOffset;

    std::string ToString() const;

    RECORD(ParamPay, orderId, productId, purchaseToken, channelOrderId, extra, dateTimeOffset)
};

ENUM(PayState, Success, Fail, Cancel, Unknown);

struct UserInfoProperties {
    std::string RoleId, RoleName, ServerId, ServerName, RoleLevel;
};

namespace SdkAgents {

// The player's data that a channel asks for. Values that were never set are null in the JSON.
class UserInfo {
public:
    using Text = std::optional<std::string>;

    Text ServerId, ServerName, RoleId, RoleName, RoleLevel;

    // Replaces the values for which `properties` has a text, and keeps the others.
    UserInfo& SetUserInfoProperties(const UserInfoProperties& properties);

    void SetUserId(Text id) { _userId = std::move(id); }
    void SetThirdPartyUserId(Text id) { _thirdPartyUserId = std::move(id); }
    void SetUserName(Text name) { _userName = std::move(name); }
    void SetExtra(Text extra) { _extra = std::move(extra); }

    const Text& GetUserId() const { return _userId; }
    const Text& GetThirdPartyUserId() const { return _thirdPartyUserId; }
    const Text& GetExtra() const { return _extra; }
    const Text& GetRoleId() const { return RoleId; }
    const Text& GetRoleName() const { return RoleName; }
    const Text& GetRoleLevel() const { return RoleLevel; }
    const Text& GetServerId() const { return ServerId; }
    const Text& GetServerName() const { return ServerName; }

    // The data as JSON. Never log it: `_extra` may contain a channel's login details.
    std::string ToString() const;

private:
    Text _userId, _thirdPartyUserId, _userName, _extra;
};

}  // namespace SdkAgents
