#pragma once

#include <string>
#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/looping_effects.h"

// One resource in a list of costs, gains or stocks.
class BuildingResourceItem : public Component {
public:
    enum class ItemStyle { cost, provide, owned };
    enum class TextColorStyle { normal, lacking, enough };

    Ref<Image> bg, icon;
    Ref<Label> title, text;
    Ref<Object> perHourMarkCost, perHourMarkProvide;
    Ref<UIFade> uiFade;                                     // Pulses if the resource is lacking. May be null.
    std::string costBgColor, provideBgColor, ownedBgColor;  // Colours of the theme.

    void UpdateData(std::string_view key, std::string_view amount, ItemStyle style, bool isPerDay);
    void SetText(std::string_view amount, bool isPerDay);
    void SetTextColor(TextColorStyle style);

    RECORD(BuildingResourceItem, bg, icon, title, text, perHourMarkCost, perHourMarkProvide, uiFade, costBgColor,
           provideBgColor, ownedBgColor)

private:
    void Started() override;

    TextColorStyle _lastTextColorStyle = TextColorStyle::normal;
};
