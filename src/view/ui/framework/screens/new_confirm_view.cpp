/*
 * Fills the dialog from a Question and makes sure that it ends with one outcome at most. A click
 * passes through Answer, which closes the view and then runs the chosen callback. Any other close
 * reaches OnClose with the unanswered callback still set, and runs that one instead.
 */
#include "view/ui/framework/screens/new_confirm_view.h"

#include <utility>

#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/screens/back_key.h"

// Makes the back key press "Cancel", or "OK" in a notice. It never presses a button with another text.
static void AddWayBack(const NewConfirmView& view, const NewConfirmView::Question& question) {
    // With "Cancel" shown and no text for it, the key presses "Cancel". With `cancelText` set to
    // "Later", no button is marked.
    const bool isPlain = question.hideCancel ? question.confirmText.empty() : question.cancelText.empty();
    const Ref<Object> button = question.hideCancel ? Ref<Object>(view.ConfirmBtn->GetObject()) : view.cancelBtn;
    if (isPlain && button) button->Add<CrossButton>();
}

void NewConfirmView::ShowView(Question question) {
    // Replaces all three callbacks, so if the view is reused, an answer goes to the latest
    // question.
    _confirmCallback = std::move(question.confirmCall);
    _cancelCallback = std::move(question.cancelCall);
    _unansweredCallback = std::move(question.unansweredCall);
    textContent->SetText(question.content);
    if (question.hideCancel && cancelBtn) cancelBtn->SetActive(false);
    if (question.hideConfirm) ConfirmBtn->GetObject().SetActive(false);
    if (question.canClose && close) close->GetObject().SetActive(true);
    if (!question.canClose) AddWayBack(*this, question);
    // An empty text leaves the label as it is.
    if (!question.confirmText.empty()) ConfirmBtnText->SetText(question.confirmText);
    if (!question.cancelText.empty()) CancelBtnText->SetText(question.cancelText);
    if (!question.title.empty()) TitleText->SetText(question.title);
    if (!GetObject().IsActive()) Close();  // Its scene is ending, so the player would never see it.
}

void NewConfirmView::ShowGameOverHideButton() {
    if (GameOverHideBtn) GameOverHideBtn->GetObject().SetActive(true);
}

void NewConfirmView::OnClickGameOverHide() { CanvasUtil::DoHideGameCanvas(GetScope()); }

void NewConfirmView::Answer(const std::function<void()>& callback) {
    // A second click, or a click on the other button, must not give another answer while the view
    // is going away.
    if (IsClosed()) return;
    // Must be cleared before Close, because OnClose would otherwise treat the question as
    // unanswered.
    _unansweredCallback = {};
    Close();
    if (callback) callback();
}

void NewConfirmView::OnClose() {
    EUIBaseView::OnClose();
    if (_unansweredCallback) _unansweredCallback();
}
