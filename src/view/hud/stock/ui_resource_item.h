#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/basic/progress_bar.h"

// A resource of the stock.
class UIResourceItem : public Component {
public:
    Ref<ProgressBar> progressBar;
    Ref<Label> count_cap_text, speed_text;
    Ref<Image> icon_image;
    Ref<Button> button;
    std::string increaseColor = "good", decreaseColor = "lack", fullColor = "gold";  // Colours of the theme.

    void InitByKey(const std::string& key);
    void UpdateItemData(int amount, int capacity, int speed, bool updateAmount);
    void HideSpeedText();

    RECORD(UIResourceItem, progressBar, count_cap_text, speed_text, icon_image, button, increaseColor, decreaseColor,
           fullColor)

private:
    std::optional<int> _speed;  // The speed that `speed_text` shows.
    bool _isFull = false;
};
