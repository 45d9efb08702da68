#include "meta/screens/players/naming_view.h"

#include "engine/ui/text/text_keys.h"
#include "online/accounts/session/sdk_events.h"
#include "online/backend/game_client_event.h"
#include "online/player/player_sign_in.h"
#include "online/player/players/player_profile.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

void NamingView::Show(Scope& account) { account.Need<EUIViewManager>().Show<NamingView>("naming_view", account); }

// The view closes by itself when the player gets a name or is signed out.
void NamingView::Init(Scope& account) {
    _profile = &account.Need<PlayerProfile>();
    account.Need<GameClientEvent>().OnUserInfoChanged.Listen(*this, [this] { Close(); });
    account.Need<SdkEvents>().AccountEnded.Listen(*this, [this] { Close(); });
    LimitName(*InputField);
    GetScope().Need<TextKeys>().languageChanged.Listen(*this, [this] {
        if (InputField->Text() == _suggested) Suggest();
    });
    Suggest();
}

void NamingView::Suggest() {
    _suggested = DrawPlayerName(GetScope().Need<Localization>().GetLocalizedStr("naming_founder"));
    InputField->SetText(_suggested);
}

void NamingView::SendAddUserInfo() {
    if (!SendName(*InputField, [this](const std::string& name) { return _profile->AddUserInfo(name); }))
        HintView::ShowHint(GetScope(), "昵称不能为空");
}
