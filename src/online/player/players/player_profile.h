#pragma once

#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "online/backend/profile_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
struct GameClientEvent;

// The signed-in player's profile, as others see it.
class PlayerProfile : public Owner {
public:
    // A new player's. Others read it in their own language.
    static constexpr const char* FirstSignature = "这个人暂时没什么可以说的...";

    explicit PlayerProfile(Scope& account);

    // Absent until it was fetched, or until a new player has a name.
    const std::optional<UserInfo>& User() const { return _user; }
    void SetUser(UserInfo user);

    // NO_USER_RECORDS for a new player, who needs a name.
    Task<ErrorKind> FetchUserInfo();
    Task<ErrorKind> AddUserInfo(std::string name);

    Task<ErrorKind> ChangeUserName(std::string name);
    Task<ErrorKind> ChangeUserIcon(int iconIndex);
    Task<CallOutcome<ChangeSignatureReply>> ChangeSignature(std::string signature);

    // Of any player, with his level and ranks. His own also becomes the User.
    Task<CallOutcome<UserInfoOverall>> GetUserInfoOverallById(int64_t playerId);

private:
    Task<bool> Refresh();
    ErrorKind TakeBasicInfo(const CallOutcome<UserInfo>& changed);
    void SetUserBasicInfo(const UserInfo& newUserInfo);

    Scope& _account;
    ServerUtils& _server;
    AccountCalls& _calls;
    GameClientEvent& _events;
    class Analytics& _analytics;
    std::optional<UserInfo> _user;
};
