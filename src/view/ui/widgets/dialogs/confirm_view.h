#pragma once

#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Not used by the game yet. A notice in a match, with one button.
class ConfirmView : public UIViewBase {
public:
    Ref<Label> contentText;

    void Show(std::string_view content) { contentText->SetText(content); }

    void OnConfirm() {
        Close();
        GetObject().Destroy();
    }

    RECORD_OF_BASE(ConfirmView, UIViewBase, contentText)
    HANDLERS(ConfirmView, OnConfirm)
};
