#pragma once

#include <string>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct GameBuffConfig;
struct LabItemConfig;

// A button for a discovery, with the name of the building that it permits. Not used by the game yet.
class LabItemButton : public Component {
public:
    // `textColor` and `iconColor` are colours of the theme.
    struct LookOfItem {
        Ref<Object> background;
        std::string textColor, iconColor = "white";
        RECORD(LookOfItem, background, textColor, iconColor)
    };
    Ref<Label> titleText;
    Ref<Image> icon, tabSelected;
    LookOfItem normal, finished, lacking, disabled;
    float selectAnimTime = 0.15f;

    void InitByLabItemConfig(const LabItemConfig& config);
    void SetSelected(bool selected);
    void SetFinished(bool isFinished) { Switch(finished, isFinished); }
    void SetLacking(bool isLacking) { Switch(lacking, isLacking); }
    void SetInteractable(bool isInteractable) { Switch(disabled, !isInteractable); }

    RECORD(LabItemButton, titleText, icon, tabSelected, normal, finished, lacking, disabled, selectAnimTime)

private:
    void Paint(const LookOfItem& look);
    void Switch(const LookOfItem& look, bool on);
};

// Not used by the game yet.
// What a buff does, in words.
class GameBuffDescription : public Component {
public:
    Ref<Label> text;

    void Init(const GameBuffConfig& config);

    RECORD(GameBuffDescription, text)
};
