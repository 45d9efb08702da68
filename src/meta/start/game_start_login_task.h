#pragma once

#include <string_view>

#include "engine/routine/routine.h"
#include "engine/task/event.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/core/graphic.h"
#include "meta/start/game_start_task.h"
#include "online/accounts/session/login_result.h"
#include "view/ui/widgets/basic/label_link_handler.h"

// The step that signs the player in. It asks nothing of those who have agreed to the terms; others tick a box and press
// a button first.
class GameStartLoginTask : public Component {
public:
    static constexpr std::string_view Key = "SIGN_IN";

    Ref<Object> form, waitingHints;  // One of them shows.
    Ref<Toggle> privacyPolicyToggle;
    Ref<Label> privacyPolicyText;
    Ref<LabelLinkHandler> links;
    Ref<Graphic> redOutline;

    GameStartTask Row();

    void Login();
    void OnToggled();

    RECORD(GameStartLoginTask, form, waitingHints, privacyPolicyToggle, privacyPolicyText, links, redOutline)
    HANDLERS(GameStartLoginTask, Login, OnToggled)

private:
    Task<RequestOutcome> SignIn();
    RequestOutcome ToldAs(const LoginFailure& failure) const;
    void OnEnd();

    bool PrivacyPolicyEnabled() const;
    bool HasAgreed() const;
    void FillForm();
    void ShowForm(bool show);
    void InitPrivacyPolicyText();
    Routine TwinkleRedStroke();

    Event<> _loginAsked;
    bool _isShaking = false;
};
