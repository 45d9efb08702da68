#pragma once

#include <string>

#include "online/backend/division_messages.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/widgets/menu_events.h"

// Events that open a screen with news for the player. The listener that opens the screen sets `isShown`.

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

// Shows what a treasure box has brought. `showsListOnly` skips the animation, after an interrupted opening.
struct OpenedBoxArg {
    OpenedTreasureBox box;
    bool showsListOnly = false;
    bool isShown = false;
};
struct SHOW_OPENED_BOX : EventWith<OpenedBoxArg> {};

// A page of the dock raises this in its OnAwake, to read the request that has opened it.
struct PANEL_MESSAGE : EventWith<MenuPageArg> {};
