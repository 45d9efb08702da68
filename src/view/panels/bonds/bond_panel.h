#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/record/record.h"
#include "sim/units/soldiers/bonds.h"

class TabBondItem;

// The player's bonds, sorted by their number of soldier groups and kinds of towers, the largest first.
class BondPanel : public Component {
public:
    Ref<Object> Content;

    RECORD(BondPanel, Content)

private:
    void Started() override { Refresh(); }
    void Updated() override { Refresh(); }
    void Refresh();

    Bonds::CountByTag _shown;
    std::vector<Ref<TabBondItem>> _bondItemUIList;
};
