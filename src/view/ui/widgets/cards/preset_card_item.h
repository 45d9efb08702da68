#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"
#include "view/ui/widgets/basic/progress_bar.h"

// Shows a card with its level and its progress towards the next level.
class PresetCardItem : public Component {
public:
    Ref<Button> ButtonClick;
    Ref<Image> Icon, levelBg, edge;
    Ref<Label> TextName, TextLevel, TextExp;
    Ref<ProgressBar> ExpBar;
    Ref<Object> HolderLevel, BgCanLevelUp, TabCanLevelUp, TabInactive;

    UserCardItemData ItemData;
    std::function<void(PresetCardItem&)> OnClickCallback;  // Called when the card is tapped, before its view opens.
    bool EnableClick = true;

    void Init(const UserCardItemData& card);
    void OnInit();  // Updates what it shows.

    RECORD(PresetCardItem, ButtonClick, Icon, levelBg, edge, TextName, TextLevel, TextExp, ExpBar, HolderLevel,
           BgCanLevelUp, TabCanLevelUp, TabInactive)

private:
    void Created() override;
    void OnClick();
    void ShowExp();
};
