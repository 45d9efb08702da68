#include "online/platform/agents/agent_parameters.h"

#include "online/platform/kit/storage/json_helper.h"

std::string ParamLogin::ToString() const {
    const auto part = [](const std::string& key, const std::string& value) {
        return value.empty() ? "" : " " + key + ":" + value;
    };
    return "ParamLogin" + part("name", name) + part("uid", uid) + part("email", email) + part("extra", extra);
}

std::string ParamPay::ToString() const {
    return "orderId:" + orderId + " productId:" + productId +
           (channelOrderId.empty() ? "" : " thirdOrderId:" + channelOrderId);
}

SdkAgents::UserInfo& SdkAgents::UserInfo::SetUserInfoProperties(const UserInfoProperties& properties) {
    const auto merge = [](Text& own, const std::string& given) {
        if (!given.empty()) own = given;
    };
    merge(RoleId, properties.RoleId);
    merge(RoleName, properties.RoleName);
    merge(ServerId, properties.ServerId);
    merge(ServerName, properties.ServerName);
    merge(RoleLevel, properties.RoleLevel);
    return *this;
}

std::string SdkAgents::UserInfo::ToString() const {
    const OrderedMap<std::string, Text> role{{"ServerId", ServerId},   {"ServerName", ServerName},
                                             {"RoleId", RoleId},       {"RoleName", RoleName},
                                             {"RoleLevel", RoleLevel}, {"UserId", _userId},
                                             {"UserName", _userName},  {"ThirdPartyUserId", _thirdPartyUserId},
                                             {"Extra", _extra}};
    return JsonHelper::ToJson(role, true);
}
