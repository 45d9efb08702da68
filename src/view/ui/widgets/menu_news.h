#pragma once

#include <string>

#include "online/backend/division_messages.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/widgets/menu_events.h"

// Screens that the menu opens by itself, by events on the MenuBus. The listener that opens the screen sets `isShown`.

// Shows the story's map after a lesson, at the lesson's place.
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

// What a treasure box has brought. After an interrupted opening, only the list is shown.
struct OpenedBoxArg {
    OpenedTreasureBox box;
    bool showsListOnly = false;
    bool isShown = false;
};
struct SHOW_OPENED_BOX : EventWith<OpenedBoxArg> {};

// Raised by a page of the dock in its OnAwake, to read the request that has opened the page. At other times there is no
// request to read.
struct PANEL_MESSAGE : EventWith<MenuPageArg> {};
