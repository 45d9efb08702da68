#pragma once

#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A soldier group or a tower. Levels count from 0 and are shown from 1 on.
class TabFightUnit : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> LevelText;

    void InitSoldier(std::string_view key, int level);
    void InitTower(std::string_view key, int level);

    RECORD(TabFightUnit, IconImage, LevelText)
};
