#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"

// A resource's icon, with its count or alone.
class UIResourcePair : public Component {
public:
    Ref<Image> icon;
    Ref<Label> count_text;  // May be null.

    void SetResourcePair(const ResourceKeyPair& pair, bool showCount);

    RECORD(UIResourcePair, icon, count_text)
};

// A button that lists the amounts of several resources, one per line.
class UILevelUpResource : public Component {
public:
    Ref<Label> res_item;
    Ref<Object> selectImg;
    Ref<Button> button;

    void SetData(const std::vector<ResourceKeyPair>& resources);
    void SetSelected(bool selected) { selectImg->SetActive(selected); }
    void AddClickCallBack(const Owner& owner, std::function<void()> callback) {
        button->onClick.Listen(owner, std::move(callback));
    }

    RECORD(UILevelUpResource, res_item, selectImg, button)
};
