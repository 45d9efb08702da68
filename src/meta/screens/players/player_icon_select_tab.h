#pragma once

#include <functional>

#include "engine/object/component.h"
#include "engine/ui/core/image.h"

class PlayerIconSelectTab : public Component {
public:
    Ref<Image> Icon, Select;
    std::function<void()> onClick;

    void Init(int index);
    void SetSelected(bool selected);
    void OnClickTab() {
        if (onClick) onClick();
    }

    RECORD(PlayerIconSelectTab, Icon, Select)
    HANDLERS(PlayerIconSelectTab, OnClickTab)
};
