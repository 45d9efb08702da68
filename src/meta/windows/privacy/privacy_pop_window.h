#pragma once

#include <functional>
#include <string>

#include "engine/ui/controls/button.h"
#include "online/services/privacy/privacy_document.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/text/pandrel_hyperlink_text.h"

// Asks for the player's consent to the privacy document, and later offers to withdraw it.
class PrivacyPopWindow : public EUIBaseView {
public:
    // By default, the window is in front of the list of agreements, but behind the web pages that show them.
    static constexpr int UsualSortingOrder = 11000;
    static void Show(Scope& scope, int sortingOrder = UsualSortingOrder, std::function<void()> closed = {});

    Ref<Label> title;
    Ref<PandrelHyperlinkText> text;
    Ref<Object> agreeButton, refuseButton, cancelButton, resetButton;
    Ref<Object> language;  // Changes the language. Shown until the player has agreed.

    void Init(const AgreementInfo& document, bool isGranted);
    void SetHyperLinkColor(Color color) { text->SetHyperLinkColorHtml(color); }

    void OnAgreeBtnClick();
    void OnRefuseBtnClick();
    void OnCancelClick() { Close(); }
    void OnResetClick();

    RECORD_OF_BASE(PrivacyPopWindow, EUIBaseView, title, text, agreeButton, refuseButton, cancelButton, resetButton,
                   language)
    HANDLERS(PrivacyPopWindow, OnAgreeBtnClick, OnRefuseBtnClick, OnCancelClick, OnResetClick)

private:
    void OnAwake() override;
    void OpenLink(const std::string& link);

    PrivacyModalConfig _texts;
};
