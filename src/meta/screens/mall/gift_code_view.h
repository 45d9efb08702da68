#pragma once

#include <optional>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/framework/screens/ui_loading_scope.h"

// Takes a gift code. The gift arrives a moment later, and the menu shows it.
class GiftCodeView : public EUIBaseView {
public:
    Ref<InputField> input;

    void OnStart() override { input->Focus(); }

    void OnClickConfirm() { Exchange(); }

    RECORD_OF_BASE(GiftCodeView, EUIBaseView, input)
    HANDLERS(GiftCodeView, OnClickConfirm)

private:
    Task<> Exchange();

    std::optional<UILoadingScope> _loading;  // Shown while the gift is awaited.
    bool _isAsking = false;
};
