/*
 * Fills a level's tag with its number and star progress, and colours it by whether it is selected.
 */
#include "view/ui/widgets/difficulty/difficulty_level_selection_node.h"

#include "view/texts/descriptions.h"

void DifficultyLevelSelectionNode::Init(int level, int starsEarned, int starsNeeded) {
    // Levels count from 0 in code but from 1 on screen, so level 0 reads 第1层.
    LevelText->SetKey("第{0}层", {std::to_string(level + 1)});
    const bool isDone = starsEarned >= starsNeeded;
    StarText->SetText(isDone ? "" : Descriptions::GetLevelStarsByLevel(starsEarned, starsNeeded));
    StarText->GetObject().SetActive(!isDone);
}

void DifficultyLevelSelectionNode::SetSelected(bool selected) {
    if (selected)
        BackgroundImage->SetThemeColor(SelectedColor);
    else
        BackgroundImage->SetColor(_initialColor);
}
