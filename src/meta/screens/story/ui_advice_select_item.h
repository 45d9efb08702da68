#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

struct BuffConfig;

// Shows which neighbouring buildings an advice rewards, and how often the player can still use the advice.
class UIAdviceSelectItem : public Component {
public:
    Ref<Label> title, content, count;
    Ref<Object> selectImg;
    Ref<Button> button;

    ItemData itemData;
    std::function<void(UIAdviceSelectItem&)> _clickCallback;

    void Init(ItemData item);
    void ShowBuff(const BuffConfig& buff);
    void SetSelected(bool selected) { selectImg->SetActive(selected); }
    void SetShowCount(bool shown) { count->GetObject().SetActive(shown); }

    void OnClick();

    RECORD(UIAdviceSelectItem, title, content, count, selectImg, button)
    HANDLERS(UIAdviceSelectItem, OnClick)
};
