/*
 * Declares a panel with a picture, a title and a description, all chosen by one introduction's
 * key.
 */
#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/panel_base.h"

struct SystemIntroConfig;

class SystemIntroPanel : public PanelBase {
public:
    Ref<Image> image;
    Ref<Label> title, desc;

    void Init(const SystemIntroConfig& intro);

    RECORD_OF_BASE(SystemIntroPanel, PanelBase, image, title, desc)
};
