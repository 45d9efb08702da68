#pragma once

#include <string_view>

#include "engine/routine/routine.h"
#include "engine/ui/core/image.h"
#include "online/platform/kit/common_ui_util.h"
#include "view/ui/framework/screens/new_confirm_view.h"

// A dialog with up to two buttons. If it closes without an answer, it calls `unansweredCall`.
// By default, that is `cancelCall`, or `confirmCall` if the cancel button is hidden.
//
//     UIWindowDialog::Show(canvas, {.content = question, .confirmCall = [=] { ... }});
class UIWindowDialog : public NewConfirmView {
public:
    static constexpr const char *UsualKey = "window_dialog", *LargeKey = "window_dialog_large";

    static UIWindowDialog& Show(Object& parent, Question question, const char* key = UsualKey);
    static Question QuestionOf(const DialogRequest& request);

    // The player can confirm only after this delay, which the button counts down.
    UIWindowDialog& DelayConfirm(int delaySeconds);

    UIWindowDialog& SetTitleImage(SpriteRef sprite, bool shown);
    UIWindowDialog& SetBackground(SpriteRef sprite);
    UIWindowDialog& SetTitleActive(bool shown);
    UIWindowDialog& SetTitleText(std::string_view text, float lineSpacing);
    UIWindowDialog& SetContentText(std::string_view text, float lineSpacing);
    UIWindowDialog& SetContentAnchor(Anchor alignment);
    UIWindowDialog& SetButton(std::string_view confirmText, std::string_view cancelText);
    UIWindowDialog& SetBgWidth(float width);

    Ref<Image> titleImage, Background;

    RECORD_OF_BASE(UIWindowDialog, NewConfirmView, titleImage, Background)

private:
    Routine CountDown(int seconds);
};
