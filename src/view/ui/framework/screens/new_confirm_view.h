#pragma once

#include <functional>
#include <string>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A question or a notice. It closes before the callback of the chosen answer runs.
class NewConfirmView : public EUIBaseView {
public:
    struct Question {
        std::string content;
        bool hideCancel = false;
        std::function<void()> confirmCall = {}, cancelCall = {};
        std::string confirmText = {}, cancelText = {}, title = {};  // Empty for the usual texts.
        bool hideConfirm = false;
        bool canClose = false;  // Shows an X that closes the question without an answer.
        // Called if the question closes without an answer, for example because its scene ends.
        std::function<void()> unansweredCall = {};
    };

    Ref<Label> TitleText, textContent, ConfirmBtnText, CancelBtnText;
    Ref<Object> cancelBtn;
    Ref<Button> ConfirmBtn, GameOverHideBtn;
    int Buffer = 0;  // A number by which the menu's guide recognises the question.

    void ShowView(Question question);

    // Shows a button that hides all screens, for a last look at the town.
    void ShowGameOverHideButton();

    void OnClickConfirm() { Answer(_confirmCallback); }
    void OnClickCancel() { Answer(_cancelCallback); }
    void OnClickGameOverHide();

    RECORD_OF_BASE(NewConfirmView, EUIBaseView, TitleText, textContent, ConfirmBtnText, CancelBtnText, cancelBtn,
                   ConfirmBtn, GameOverHideBtn)
    HANDLERS(NewConfirmView, OnClickConfirm, OnClickCancel, OnClickGameOverHide)

protected:
    void OnClose() override;

private:
    void Answer(const std::function<void()>& callback);

    std::function<void()> _confirmCallback, _cancelCallback, _unansweredCallback;
};
