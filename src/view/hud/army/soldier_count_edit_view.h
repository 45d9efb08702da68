#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "sim/data/localization.h"

// Not used by the game yet. A number of soldiers, with buttons to change it.
class SoldierCountEditView : public Component {
public:
    Ref<Button> addBtn, minesBtn;
    Ref<Label> text;

    void SetAddListener(std::function<void()> callback) { addBtn->onClick.Listen(*this, std::move(callback)); }
    void SetMinesListener(std::function<void()> callback) { minesBtn->onClick.Listen(*this, std::move(callback)); }
    void SetSoldierInfo(std::string_view soldierKey, int count) {
        text->SetKey("label_resource_count",
                     {GetScope().Need<Localization>().GetSoldierNameBykey(soldierKey), std::to_string(count)});
    }

    RECORD(SoldierCountEditView, addBtn, minesBtn, text)
};
