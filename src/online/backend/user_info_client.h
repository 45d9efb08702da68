/*
 * Maps each user profile request to its UserInfoApi endpoint and sends it through the inherited
 * Call, whose result goes back to the caller unchanged.
 */
#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/profile_messages.h"

struct UserInfoClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchUserInfoAsync() const { return Call(UserInfoApi::FetchUserInfo); }
    /* This lookup and the next take the same argument type, so the argument does not reveal a
       mix-up of their endpoints. */
    auto GetUserInfoDetailedByIdAsync(const GetUserInfoArg& body) const {
        return Call(UserInfoApi::GetUserInfoDetailedById, body);
    }
    auto GetUserInfoOverallByIdAsync(const GetUserInfoArg& body) const {
        return Call(UserInfoApi::GetUserInfoOverallById, body);
    }
    auto AddUserInfoAsync(const AddUserInfoArg& body) const { return Call(UserInfoApi::AddUserInfo, body); }
    auto ChangeSignatureAsync(const ChangeSignatureArg& body) const { return Call(UserInfoApi::ChangeSignature, body); }
    auto ChangeUserNameAsync(const ChangeUserNameArg& body) const { return Call(UserInfoApi::ChangeUserName, body); }
    auto ChangeUserIconAsync(const ChangeUserIconArg& body) const { return Call(UserInfoApi::ChangeUserIcon, body); }
};
