#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A line of what is in a box: an item's icon, its name, and how much of it.
class TabBoxContentItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> Name, Text;

    void Init(int itemId, std::string_view name, std::string_view text);

    RECORD(TabBoxContentItem, IconImage, Name, Text)
};
