#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/task/event.h"
#include "engine/text/named_enum.h"

class CommonAgent;
class KitLog;
class Scope;

// What the id in a RealNameAccount identifies.
ENUM(AccountFrom, UnKnown, ChannelUid, DeviceId, PandrelUid);

struct RealNameAccount {
    AccountFrom accountFrom = AccountFrom::UnKnown;
    std::string id;
    bool operator==(const RealNameAccount&) const = default;
};

// Tells the identity check the player's ids in this game and at the channel (the app store).
class RealNameWrapper {
public:
    explicit RealNameWrapper(CommonAgent& common) : _common(common) {}
    virtual ~RealNameWrapper() = default;

    virtual std::string Uid() const { return _uid; }
    virtual void SetUid(std::string uid) { _uid = std::move(uid); }
    virtual bool PandrelAccountHasLogin() const { return !Uid().empty(); }
    // Whether the player may play without signing in. The device's identity is used then.
    virtual bool PlaysSignedOut() const { return true; }
    virtual bool ChannelHasLogin() const { return !ChannelUid().empty(); }
    virtual std::string ChannelUid() const { return _channelUid; }
    virtual void SetChannelUid(std::string uid) { _channelUid = std::move(uid); }
    virtual std::string ChannelName_ChannelUid() const;

    virtual void RequesetChannelRealName() {}
    virtual void CallChannelLogin(std::function<void()> /*afterLoginSuccessAction*/,
                                  std::function<void()> /*afterLoginFailAction*/) {}

    bool IsHasChannelRealNameData = false;

protected:
    CommonAgent& _common;

private:
    std::string _uid, _channelUid;
};

// Holds the app's RealNameWrapper.
class RealNameHost {
public:
    struct ChannelRealName {
        bool isVerified = false;
        std::string name;
        int64_t birthUnix = 0;
    };
    struct SwitchedAccount {
        RealNameAccount before, now;
    };

    explicit RealNameHost(Scope& app);

    // Returns a default wrapper if none was set.
    RealNameWrapper& Wrapper();
    // Replaces an existing wrapper only with `force`.
    void SetWrapper(std::unique_ptr<RealNameWrapper> wrapper, bool force = false);

    // The first event passes the player's id in this game, the second his id at the channel.
    Event<std::string> OnAccountLoginSuccess, OnChannelLoginSuccess;
    Event<> OnDownloadSuccess;
    Event<ChannelRealName> OnFetchChannelRealNameDataSuccess;
    Event<> OnChannelVisitorAddition;
    Event<int> OnChannelPlayedTime;  // In seconds.
    Event<SwitchedAccount> OnSwitchAccount;

private:
    CommonAgent& _common;
    KitLog& _log;
    std::unique_ptr<RealNameWrapper> _wrapper;
};
