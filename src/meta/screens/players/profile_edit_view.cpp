#include "meta/screens/players/profile_edit_view.h"

#include <utility>

#include "engine/text/strings.h"
#include "sim/core/consts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"

static void TrimText(InputField& field) { field.SetText(Miscs::Trim(field.Text())); }

Task<> ProfileEditView::Send(std::function<Task<ErrorKind>()> change) {
    constexpr float LongestWait = 30;  // Seconds, including the wait for earlier calls to the server.
    if (GetScope().Need<EUIViewManager>().IsWaiting()) co_return;
    const Ref<ProfileEditView> self = *this;
    const UILoadingScope loading(GetScope(), LongestWait);
    const bool isTaken = co_await change() == ErrorKind::SUCCESS;
    if (!self) co_return;
    if (isTaken) co_return Close();
    for (const Ref<InputField>& field : GetObject().GetAllWithin<InputField>()) field->Focus();
}

void ProfileEditView::LimitWidth(InputField& field, int length) {
    field.onValueChanged.Listen(field, [&field, length](const std::string& text) {
        const Miscs::LimitedText limited = Miscs::LimitStringWithinLength(text, length);
        if (limited.wasCut) field.SetText(limited.text);
    });
}

void ProfileEditView::LimitName(InputField& field) {
    LimitWidth(field, Consts::MaxUserNameLength);
    field.onEndEdit.Listen(field, [&field](const std::string&) { TrimText(field); });
}

bool ProfileEditView::SendName(InputField& field, std::function<Task<ErrorKind>(const std::string& name)> change) {
    TrimText(field);
    const std::string name = field.Text();
    if (name.empty()) {
        field.Focus();
        return false;
    }
    Send([change = std::move(change), name] { return change(name); });
    return true;
}
