#pragma once

#include <functional>
#include <string>

#include "engine/task/event.h"
#include "online/platform/agents/agent_parameters.h"

class BaseAccountAgent;
class BaseAdAgent;
class BasePayAgent;

// Events for answers from the platform's SDK, such as the result of a login.
struct SdkCallback {
    struct AccountAnswer {
        std::string text;  // The answer as it came. A login's answer is a credential: never log it.
        BaseAccountAgent* agent;
    };
    struct LoginFailure {
        SdkError error;
        BaseAccountAgent* agent;
    };
    struct RealNameAnswer {
        std::string text, uid;
        BaseAccountAgent* agent;
    };
    struct PayAnswer {
        ParamPay order;
        PayState state;
        BasePayAgent* agent;
    };
    struct AdAnswer {
        std::string placeId;
        BaseAdAgent* agent;
    };

    Event<AccountAnswer> onLogin, onSwitchUser, onRecvRealName, onAddition;
    Event<LoginFailure> onLoginFail;
    Event<BaseAccountAgent*> onLogout;
    Event<RealNameAnswer> onRealNameResult;
    Event<PayAnswer> onPay, onRestoreSuccess;
    Event<AdAnswer> onAdShow, onAdClose, onAdComplete, onAdClick;
    Event<std::string> onScreenShotNoPermission, onDetectScreenShot, onMediaChange, onAudioFocus, onSdkAccountIsNull,
        onConfigurationChanged, onDisAgreePrivacy, onCancelUpdate;

    // The form in which advertisers ask for the player's consent.
    std::function<bool()> isUmpFormRequired;
    Event<> showUmpPrivacyForm;

    using Text = const std::string&;
    void OnLogin(Text answer, BaseAccountAgent* agent) { onLogin.Raise({answer, agent}); }
    void OnLoginFail(const SdkError& error, BaseAccountAgent* agent) { onLoginFail.Raise({error, agent}); }
    void OnLogout(BaseAccountAgent* agent) { onLogout.Raise(agent); }
    void OnSwitchUser(Text answer, BaseAccountAgent* agent) { onSwitchUser.Raise({answer, agent}); }
    void OnRealNameResult(Text extra, Text uid, BaseAccountAgent* agent) {
        onRealNameResult.Raise({extra, uid, agent});
    }
    void OnAddition(Text extra, BaseAccountAgent* agent) { onAddition.Raise({extra, agent}); }
    void OnSdkAccountIsNull(Text answer) { onSdkAccountIsNull.Raise(answer); }

    void OnPay(const ParamPay& order, PayState state, BasePayAgent* agent) { onPay.Raise({order, state, agent}); }
    void OnPaySuccess(const ParamPay& order, BasePayAgent* agent) { OnPay(order, PayState::Success, agent); }
    void OnPayFail(const ParamPay& order, BasePayAgent* agent) { OnPay(order, PayState::Fail, agent); }
    void OnPayCancel(const ParamPay& order, BasePayAgent* agent) { OnPay(order, PayState::Cancel, agent); }
    void OnPayUnknown(const ParamPay& order, BasePayAgent* agent) { OnPay(order, PayState::Unknown, agent); }
    void OnRestoreSuccess(const ParamPay& order, BasePayAgent* agent) {
        onRestoreSuccess.Raise({order, PayState::Success, agent});
    }

    void OnAdShow(Text placeId, BaseAdAgent* agent) { onAdShow.Raise({placeId, agent}); }
    void OnAdClose(Text placeId, BaseAdAgent* agent) { onAdClose.Raise({placeId, agent}); }
    void OnAdClick(Text placeId, BaseAdAgent* agent) { onAdClick.Raise({placeId, agent}); }
    void OnAdComplete(Text placeId, BaseAdAgent* agent) { onAdComplete.Raise({placeId, agent}); }
    bool IsUmpFormRequired() const { return isUmpFormRequired && isUmpFormRequired(); }
    void ShowUmpPrivacyForm() { showUmpPrivacyForm.Raise(); }

    void OnScreenShotNoPermission(Text extra) { onScreenShotNoPermission.Raise(extra); }
    void OnDetectScreenShot(Text path) { onDetectScreenShot.Raise(path); }
    void OnMediaChange(Text url) { onMediaChange.Raise(url); }
    void OnAudioFocus(Text extra) { onAudioFocus.Raise(extra); }
    void OnConfigurationChanged(Text args) { onConfigurationChanged.Raise(args); }
    void OnDisAgreePrivacy(Text extra) { onDisAgreePrivacy.Raise(extra); }
    void OnCancelUpdate(Text extra) { onCancelUpdate.Raise(extra); }
};
