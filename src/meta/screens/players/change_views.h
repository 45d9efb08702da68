#pragma once

#include <vector>

#include "meta/screens/players/player_icon_select_tab.h"
#include "meta/screens/players/profile_edit_view.h"

class ChangeNameView : public ProfileEditView {
public:
    static void Show(Scope& scope);

    Ref<::InputField> InputField;

    void SendChangeName();

    RECORD_OF_BASE(ChangeNameView, EUIBaseView, InputField)
    HANDLERS(ChangeNameView, SendChangeName)

private:
    void OnAwake() override { LimitName(*InputField); }
    void OnStart() override { InputField->Focus(); }
};

class ChangeSignatureView : public ProfileEditView {
public:
    static void Show(Scope& scope);

    Ref<::InputField> InputField;

    void SendChangeSignature();

    RECORD_OF_BASE(ChangeSignatureView, EUIBaseView, InputField)
    HANDLERS(ChangeSignatureView, SendChangeSignature)

private:
    void OnAwake() override;
    void OnStart() override;
    void InitContent();
    Task<ErrorKind> ChangeSignature(std::string signature);

    std::string _before;  // The old signature, not translated.
};

class ChangeIconView : public ProfileEditView {
public:
    static void Show(Scope& scope);

    Ref<Object> ContentHolder;

    void OnSelect(int index);
    void OnConfirm();

    RECORD_OF_BASE(ChangeIconView, EUIBaseView, ContentHolder)
    HANDLERS(ChangeIconView, OnConfirm)

private:
    void OnAwake() override;

    int selectingTab = -1;
    std::vector<Ref<PlayerIconSelectTab>> tabs;
};
