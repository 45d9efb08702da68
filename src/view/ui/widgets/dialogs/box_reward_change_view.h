#pragma once

#include "view/ui/framework/screens/ui_view_base.h"

// Not used by the game yet.
class BoxRewardChangeView : public UIViewBase {
public:
    Ref<Object> TitleText, OriginHolder, ChangedHolder;

    RECORD_OF_BASE(BoxRewardChangeView, UIViewBase, TitleText, OriginHolder, ChangedHolder)
};
