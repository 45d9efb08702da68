#pragma once

#include <cstdint>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/net/real_name_api.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_wrapper.h"

class CommonAgent;
class KitLog;
class PlayLimits;
class RealNameServers;
class RealNameSettings;
class RealNameSundry;
class RealNameUiUtil;
class Scope;

// Fetches and stores the player's real name and date of birth, separately for his account and his device.
class IdentityFetch : public Owner {
public:
    struct Fetched {
        RealNameAccount account;
        bool ok = false;
        int64_t birthUnix = PlayerBirthNameData::DefaultBirthUnix;
        uint32_t remainModifyTimes = 0;
    };

    explicit IdentityFetch(Scope& app);

    Task<RealNameOutcome> GetRealNameInfo(bool isShowMsg);  // For the current account.
    Task<RealNameOutcome> GetDeviceRealNameInfo(bool isShowMsg);
    Task<RealNameOutcome> GetRealNameInfo(RealNameAccount account, std::string recordKey, bool isShowMsg);
    Event<Fetched> GetRealNameEvent;

    // Makes the server copy an identity from another account or device to the current account.
    Task<RealNameOutcome> SetRealNameInfoByAccountIdOrDeviceId(std::string fromAccountIdOrDeviceId);

    // Call it after a login. May copy the identity between the account and the device.
    Task<> DealDeviceAndAccountRealName();
    Task<> TrySolveDeviceRealName2Account();
    void SolveCopy();

    void Keep(const std::string& recordKey, const RealNameApi::Identity& identity);

private:
    RealNameOutcome AskChannel();
    RealNameOutcome Apply(const std::string& recordKey, const RealNameApi::Identity& answer);
    bool CanCopy() const;
    void CopyIdentity(const PlayerBirthNameData& from, const std::string& toKey);

    PlayerBirthNameDatas& _identities;
    PlayLimits& _limits;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    RealNameHost& _host;
    RealNameServers& _servers;
    RealNameApi& _api;
    RealNameMessages& _messages;
    RealNameUiUtil& _windows;
    CommonAgent& _common;
    KitLog& _log;
};
