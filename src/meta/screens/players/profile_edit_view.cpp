#include "meta/screens/players/profile_edit_view.h"

#include <utility>

#include "engine/text/strings.h"
#include "sim/core/consts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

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

void ProfileEditView::LimitWidth(InputField& field, int length, std::string_view refusal) {
    field.onValueChanged.Listen(field, [&field, length, refusal, isTold = false](const std::string& text) mutable {
        const Miscs::LimitedText limited = Miscs::LimitStringWithinLength(text, length);
        const bool wasTold = std::exchange(isTold, false);
        if (!limited.wasCut) return;
        field.SetText(limited.text);  // Raises this event again.
        isTold = true;
        if (!wasTold) HintView::ShowHint(field.GetScope(), refusal);
    });
}

void ProfileEditView::LimitName(InputField& field) {
    LimitWidth(field, Consts::MaxUserNameLength, "name_hint");
    field.onEndEdit.Listen(field, [&field](const std::string&) { TrimText(field); });
}

void ProfileEditView::SendName(InputField& field, std::function<Task<ErrorKind>(const std::string& name)> change) {
    TrimText(field);
    const std::string name = field.Text();
    if (name.empty()) {
        field.Focus();
        return HintView::ShowHint(GetScope(), "昵称不能为空");
    }
    Send([change = std::move(change), name] { return change(name); });
}
