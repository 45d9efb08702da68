#pragma once

#include "engine/ui/core/image.h"
#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/lists/list_notice.h"

class BagPanel : public EUIBasePanel {
public:
    Ref<Object> BagHolder, details;
    Ref<Label> TitleText, DescText;
    Ref<ClockLabel> TimeText;
    Ref<Image> ItemBigIcon;
    Ref<ListNotice> notice;

    void RefreshBagList();
    void OnItemButtonClicked(int index);

    RECORD_OF_BASE(BagPanel, EUIBasePanel, BagHolder, details, TitleText, DescText, TimeText, ItemBigIcon, notice)

private:
    void OnAwake() override;
    void Updated() override;

    std::vector<TreasureBoxItemData> _items;  // Boxes and plain items. Plain items have no Id.
    TreasureBoxItemData _selected;
    bool _dirty = true;
};
