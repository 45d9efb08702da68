#pragma once

#include <vector>

#include "view/ui/framework/screens/eui_base_view.h"

// Reveals the leader buffs that a town began with, while its match is loaded.
class RandomBuffPanel : public EUIBasePanel {
public:
    Ref<Object> contentHolder;

    void Init(const std::vector<int>& leaderBuffIds);

    RECORD_OF_BASE(RandomBuffPanel, EUIBasePanel, contentHolder)
};
