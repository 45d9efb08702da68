#pragma once

#include <functional>
#include <string>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Shows great news in trembling letters, until the player taps.
class TipsViewBig : public EUIBaseView {
public:
    Ref<Label> Text;
    std::function<void()> CloseCallBack;  // Called when the view is destroyed.

    void Init(const std::string& text) { Text->SetText("<shake>" + text); }

    RECORD_OF_BASE(TipsViewBig, EUIBaseView, Text)

private:
    void OnParentDestroy() override {
        if (CloseCallBack) CloseCallBack();
    }
};
