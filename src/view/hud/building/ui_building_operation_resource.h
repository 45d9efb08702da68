#pragma once

#include <span>
#include <string>
#include <string_view>

#include "view/hud/building/resource_items.h"

// An amount above 0 is a gain.
struct ResourceKeyPairMark {
    std::string key;
    int count = 0;
    bool isPerHour = false;
};

// A list of resources under a title.
class UIBuildingOperationResource : public Component {
public:
    Ref<Label> title, emptyText;
    Ref<Object> contentHolder;

    void SetShow(bool shown) { GetObject().SetActive(shown); }

    // With `check`, marks the costs that the player cannot pay, and returns whether he can pay them all.
    bool ShowData(std::string_view titleText, std::span<const ResourceKeyPairMark> resources, bool check);

    RECORD(UIBuildingOperationResource, title, emptyText, contentHolder)

private:
    ResourceItems _items;
};
