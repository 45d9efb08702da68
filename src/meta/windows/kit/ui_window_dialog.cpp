#include "meta/windows/kit/ui_window_dialog.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/scope.h"
#include "engine/routine/routines.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/text/utf8.h"

namespace {

constexpr size_t ShortestLeftAligned = 29;  // In Chinese characters. Shorter texts are centered.

// Returns the width in Chinese characters. A Latin letter is half as wide.
size_t WidthOf(const std::string& text) {
    size_t halves = 0;
    for (const char32_t character : DecodeUtf8(text)) halves += character < U'⺀' ? 1 : 2;
    return halves / 2;
}

// Replaces each "\n" that is written as two characters with a line break.
std::string WithLineBreaks(std::string text) {
    for (size_t place = 0; (place = text.find("\\n", place)) != std::string::npos;) text.replace(place, 2, "\n");
    return text;
}

}  // namespace

UIWindowDialog& UIWindowDialog::Show(Object& parent, Question question, const char* key) {
    UIWindowDialog& dialog = *parent.GetScope().Need<Templates>().Instantiate(key, parent)->Get<UIWindowDialog>();
    question.title = WithLineBreaks(std::move(question.title));
    question.content = WithLineBreaks(std::move(question.content));
    if (!question.unansweredCall)
        question.unansweredCall = question.hideCancel ? question.confirmCall : question.cancelCall;
    const bool isShort = WidthOf(Miscs::StripMarkup(question.content)) < ShortestLeftAligned;
    dialog.SetContentAnchor(isShort ? Anchor::Center : Anchor::Left);
    dialog.ShowView(std::move(question));
    return dialog;
}

UIWindowDialog::Question UIWindowDialog::QuestionOf(const DialogRequest& request) {
    return {.content = request.content,
            .hideCancel = request.option == DialogOption::OnlyAgreeBtn,
            .confirmCall = request.onConfirm,
            .cancelCall = request.onCancel,
            .confirmText = request.confirmText,
            .cancelText = request.cancelText,
            .title = request.title,
            .hideConfirm = request.option == DialogOption::OnlyDisAgreeBtn,
            .unansweredCall = request.onUnanswered};
}

UIWindowDialog& UIWindowDialog::DelayConfirm(int delaySeconds) {
    GetScope().Need<Routines>().Start(*this, CountDown(delaySeconds));
    return *this;
}

Routine UIWindowDialog::CountDown(int seconds) {
    const std::string confirm = ConfirmBtnText->Text();
    ConfirmBtn->SetInteractable(seconds < 1);
    for (; seconds >= 1; --seconds) {
        ConfirmBtnText->SetText(fmt::format("{}({})", confirm, seconds));
        co_await WaitUnscaled(1);
    }
    ConfirmBtnText->SetText(confirm);
    ConfirmBtn->SetInteractable(true);
}

UIWindowDialog& UIWindowDialog::SetTitleImage(SpriteRef sprite, bool shown) {
    titleImage->SetSprite(std::move(sprite));
    titleImage->GetObject().SetActive(shown);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetBackground(SpriteRef sprite) {
    Background->SetSprite(std::move(sprite));
    return *this;
}

UIWindowDialog& UIWindowDialog::SetTitleActive(bool shown) {
    TitleText->GetObject().SetActive(shown);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetTitleText(std::string_view text, float lineSpacing) {
    TitleText->SetText(text);
    TitleText->SetLineSpacing(lineSpacing);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetContentText(std::string_view text, float lineSpacing) {
    textContent->SetText(text);
    textContent->SetLineSpacing(lineSpacing);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetContentAnchor(Anchor alignment) {
    textContent->SetAlignment(alignment);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetButton(std::string_view confirmText, std::string_view cancelText) {
    ConfirmBtnText->SetText(confirmText);
    CancelBtnText->SetText(cancelText);
    return *this;
}

UIWindowDialog& UIWindowDialog::SetBgWidth(float width) {
    RectTransform& panel = Background->GetRectTransform();
    panel.SetSize({width, panel.Size().y});
    return *this;
}
