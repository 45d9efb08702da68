#pragma once

#include "meta/screens/players/profile_edit_view.h"

class PlayerProfile;

// Asks a new player for the name by which others will know him.
class NamingView : public ProfileEditView {
public:
    // Works before the account's data has been fetched.
    static void Show(Scope& account);

    Ref<::InputField> InputField;

    void Init(Scope& account);
    void SendAddUserInfo();

    RECORD_OF_BASE(NamingView, EUIBaseView, InputField)
    HANDLERS(NamingView, SendAddUserInfo)

private:
    void Suggest();

    PlayerProfile* _profile = nullptr;  // Belongs to the account. The view closes when the account ends.
    std::string _suggested;
};
