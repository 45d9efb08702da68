#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct EndlessRewardConfig;

// What is in the box that an endless run has earned so far.
class EndlessRewardDetailView : public EUIBaseView {
public:
    Ref<Image> IconImage, ground;
    Ref<Label> NameText;
    Ref<Object> BoxContentHolder;

    void Init(const EndlessRewardConfig& reward);

    RECORD_OF_BASE(EndlessRewardDetailView, EUIBaseView, IconImage, ground, NameText, BoxContentHolder)
};
