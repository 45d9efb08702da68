#pragma once

#include <vector>

#include "engine/ui/controls/button.h"

// Not used by the game yet. Several buttons, of which the last tapped one is chosen.
class BtnSelectionView : public Component {
public:
    std::vector<Ref<Button>> button_list;
    RECORD(BtnSelectionView, button_list)

private:
    void Created() override {
        for (const Ref<Button>& button : button_list) button->onClick.Listen(*this, [this, button] { Select(button); });
    }
    void Select(const Ref<Button>& tapped) const {
        for (const Ref<Button>& button : button_list) {
            button->chosen = button == tapped;
            button->interactable = !button->chosen;
        }
    }
};
