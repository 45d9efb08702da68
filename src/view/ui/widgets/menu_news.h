#pragma once

#include <string>

#include "online/backend/division_messages.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/widgets/menu_events.h"

// What the menu shows by itself. It asks on the MenuBus, as screens ask for each other, and the owner of the screen
// opens it and sets `isShown`.

// Asks for the story's map after a lesson, at the lesson's place.
struct StoryMapArg {
    int storyMap = -1;
    bool hasPassed = false;  // Just now, so what it has paid is to be shown.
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

// What a treasure box has brought. One whose opening was interrupted shows only its list.
struct OpenedBoxArg {
    OpenedTreasureBox box;
    bool showsListOnly = false;
    bool isShown = false;
};
struct SHOW_OPENED_BOX : EventWith<OpenedBoxArg> {};

// A page of the dock asks in its OnAwake what it was opened for. At all other times nobody has asked for anything.
struct PANEL_MESSAGE : EventWith<MenuPageArg> {};
