#pragma once

#include <string_view>

#include "engine/task/event.h"
#include "meta/start/game_start_task.h"
#include "meta/windows/kit/consent_toggle.h"
#include "online/accounts/session/login_result.h"
#include "view/ui/widgets/basic/label_link_handler.h"

// The step that signs the player in, automatically or after he has pressed a button.
class GameStartLoginTask : public Component {
public:
    static constexpr std::string_view Key = "SIGN_IN";

    Ref<Object> form, waitingHints;  // Never shown at the same time.
    Ref<ConsentToggle> consent;
    Ref<Label> privacyPolicyText;
    Ref<LabelLinkHandler> links;

    GameStartTask Row();

    void Login();

    RECORD(GameStartLoginTask, form, waitingHints, consent, privacyPolicyText, links)
    HANDLERS(GameStartLoginTask, Login)

private:
    void Created() override;

    Task<RequestOutcome> SignIn();
    Task<> NewsAreRead();
    Task<bool> HasTriedAgain();
    bool TellSignOut();  // True if there was a sign-out to explain.
    static bool HasWindowOfItsOwn(const LoginFailure& failure);
    RequestOutcome ToldAs(const LoginFailure& failure) const;
    void OnEnd();

    bool PrivacyPolicyEnabled() const;
    bool HasAgreed() const;
    void FillForm();
    void ShowForm(bool show);
    void InitPrivacyPolicyText();

    Event<> _loginAsked;
};
