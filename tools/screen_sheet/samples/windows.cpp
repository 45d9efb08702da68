#include "engine/app/app.h"
#include "meta/windows/kit/consent_toggle.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/kit/ui_trick.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "online/accounts/screens/account_ui.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"

namespace {

// Opens a real dialog instead of the empty template.
void OpenDialog(Object& screen, UIWindowDialog::Question question, const char* key = UIWindowDialog::UsualKey) {
    UIWindowDialog::Show(*screen.Parent(), std::move(question), key);
    screen.Destroy();
}

void AskInWindow(Object& screen) { OpenDialog(screen, {TextOf(screen, "sample_question")}); }

void TellInWindow(Object& screen) {
    OpenDialog(screen,
               {.content = TextOf(screen, "账号或密码错误"), .hideCancel = true, .title = TextOf(screen, "警告")});
}

std::string LongText(Object& screen) {
    std::string text;
    for (int paragraph = 0; paragraph < 16; ++paragraph)
        text += TextOf(screen, "loading_tips_" + std::to_string(paragraph % 8)) + "\n\n";
    return text;
}

void ReadInWindow(Object& screen) { OpenDialog(screen, {LongText(screen)}); }
void ReadInLargeWindow(Object& screen) { OpenDialog(screen, {LongText(screen)}, UIWindowDialog::LargeKey); }

void WaitInWindow(Object& screen) {
    UIWindowDialog::Show(*screen.Parent(), {TextOf(screen, "sample_question")}).DelayConfirm(6);
    screen.Destroy();
}

void ShowMessage(Object& screen) {
    UITempMsg::ShowTmpMsg(*screen.Parent(), TextOf(screen, "loading_tips_5"), 60);
    screen.Destroy();
}

void TypePassword(Object& form) {
    for (const char* field : {"password", "again"})
        form.FindWithin(field)->GetWithin<InputField>()->SetText("heron 1234");
    form.FindWithin("password")->Get<UITrick>()->SetMyState(UITrick::State::Clicked);
}

void RefusePassword(Object& form) {
    TypePassword(form);
    form.GetScope().Need<App>().Get<CloudSaveUiUtil>().OnPasswordDiffAction();
    form.GetScope().Need<App>().Get<Accounts::CommonUiUtil>().SetWaitSmsText(60);
    form.FindWithin("consent")->Get<ConsentToggle>()->frame->SetActive(true);
}

}  // namespace

SampleList WindowSamples() {
    return {
        {"sample_account", TypePassword},
        {"sample_account:refused", RefusePassword},
        {"window_dialog", AskInWindow},
        {"window_dialog:long", ReadInWindow},
        {"window_dialog:notice", TellInWindow},
        {"window_dialog:waiting", WaitInWindow},
        {"window_dialog_large", ReadInLargeWindow},
        {"window_message", ShowMessage},
    };
}
