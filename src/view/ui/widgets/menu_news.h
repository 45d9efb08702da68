#pragma once

#include <string>

#include "online/backend/division_messages.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/widgets/menu_events.h"

// Events that open a screen with news for the player. The listener that opens the screen sets `isShown`.

// Opens the story map after a lesson, with that lesson selected.
struct StoryMapArg {
    int storyMap = -1;
    bool hasPassed = false;  // The lesson was passed just now, so its reward is shown.
    bool isShown = false;
};
struct SHOW_STORY_MAP : EventWith<StoryMapArg> {};

struct DivisionChangeArg {
    int gainedScore = 0;
    CheckDivisionRewardResponse news;
    bool isShown = false;
};
struct SHOW_DIVISION_CHANGE : EventWith<DivisionChangeArg> {};

struct QuestionnaireArg {
    std::string url;
    bool isShown = false;
};
struct SHOW_QUESTIONNAIRE : EventWith<QuestionnaireArg> {};

// Shows what a treasure box has brought. `showsListOnly` skips the animation of the opening.
struct OpenedBoxArg {
    OpenedTreasureBox box;
    bool showsListOnly = false;
    bool isShown = false;
};
struct SHOW_OPENED_BOX : EventWith<OpenedBoxArg> {};

// Ask this in the OnAwake of a menu page. The answer is the OPEN_MENU_PAGE request that opens the page.
struct PANEL_MESSAGE : EventWith<MenuPageArg> {};
