#pragma once

#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "online/backend/profile_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
struct GameClientEvent;

// The signed-in player's profile, which others can see.
class PlayerProfile : public Owner {
public:
    // A new player's signature. Profiles show it translated.
    static constexpr const char* FirstSignature = "这个人暂时没什么可以说的...";

    explicit PlayerProfile(Scope& account);

    // Nullopt until it is fetched, and as long as a new player has no name.
    const std::optional<UserInfo>& User() const { return _user; }
    void SetUser(UserInfo user);

    // Returns NO_USER_RECORDS for a new player, who needs a name.
    Task<ErrorKind> FetchUserInfo();
    Task<bool> Refresh();  // FetchUserInfo, and whether it succeeded.
    Task<ErrorKind> AddUserInfo(std::string name);

    Task<ErrorKind> ChangeUserName(std::string name);
    Task<ErrorKind> ChangeUserIcon(int iconIndex);
    Task<CallOutcome<ChangeSignatureReply>> ChangeSignature(std::string signature);

    // Returns any player's profile with his level and ranks.
    Task<CallOutcome<UserInfoOverall>> GetUserInfoOverallById(int64_t playerId);

private:
    ErrorKind TakeBasicInfo(const CallOutcome<UserInfo>& changed);
    void SetUserBasicInfo(UserInfo newUserInfo);

    Scope& _account;
    ServerUtils& _server;
    AccountCalls& _calls;
    GameClientEvent& _events;
    class Analytics& _analytics;
    std::optional<UserInfo> _user;
};
