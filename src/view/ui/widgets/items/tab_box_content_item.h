#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A line in the list of what a treasure box can contain.
class TabBoxContentItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> Name, Text;

    void Init(int itemId, std::string_view name, std::string_view text);

    RECORD(TabBoxContentItem, IconImage, Name, Text)
};
