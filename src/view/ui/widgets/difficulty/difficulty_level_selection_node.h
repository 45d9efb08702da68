/*
 * Declares a level's tag, which knows nothing of its neighbours: its owner fills it, marks it as
 * selected and listens for its clicks.
 */
#pragma once

#include <string>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A level of a difficulty, as a tag on the rope of a DifficultySelectionComponent.
class DifficultyLevelSelectionNode : public Component {
public:
    Ref<Label> LevelText, StarText;
    Ref<Button> ButtonClick;
    Ref<Image> BackgroundImage;
    // The name of a theme colour, used only while the tag is selected.
    std::string SelectedColor = "accent";

    void Init(int level, int starsEarned, int starsNeeded);
    void SetSelected(bool selected);
    void AddClickCallback(const Owner& owner, std::function<void()> callback) {
        ButtonClick->onClick.Listen(owner, std::move(callback));
    }

    RECORD(DifficultyLevelSelectionNode, LevelText, StarText, ButtonClick, BackgroundImage, SelectedColor)

private:
    // Keeps the colour the image starts with, which SetSelected(false) puts back.
    void Created() override { _initialColor = BackgroundImage->GetColor(); }

    Color _initialColor;
};
