#pragma once

#include <vector>

#include "view/ui/framework/screens/eui_base_view.h"

// Reveals the leader buffs that were drawn for a town, while its match is loaded.
class RandomBuffPanel : public EUIBasePanel {
public:
    Ref<Object> contentHolder;

    void Init(const std::vector<int>& leaderBuffIds);

    RECORD_OF_BASE(RandomBuffPanel, EUIBasePanel, contentHolder)
};
