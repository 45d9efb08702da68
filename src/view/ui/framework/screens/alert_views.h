#pragma once

#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// A banner over the town that closes by itself.
class CommonAlterView : public UIViewBase {
public:
    Ref<Label> content;
    std::string titleFontColor = "gold";  // A colour of the theme.
    float titleFontScale = 1.3f;
    float lifetime = 2;

    // The first line of the message is its title.
    void Init(std::string_view message);
    void FinishShow() { Close(); }

    RECORD_OF_BASE(CommonAlterView, UIViewBase, content, titleFontColor, titleFontScale, lifetime)

private:
    void OnAwake() override;
};

// A queued alert may replace this banner before its lifetime is over.
class WarningAlertView : public CommonAlterView {};
