#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Leads through the lessons, the maps that teach the game. A lesson is never continued from a save.
class LessonRoads : public Owner {
public:
    explicit LessonRoads(Scope& app);

    // Leaves the start scene. Opens the player's next guide map, or the menu if there is none.
    void LeaveStart();

    void GoToGuideMap(int guideMap);            // Shows the loading scene.
    Task<> GoStraightToGuideMap(int guideMap);  // Without the loading scene: cover the screen first.

    // Opens any lesson, by its index in the story.
    void GoToLesson(int storyMap);

private:
    void ClaimMissedRewards(int guideMap);
    void DescribeGuideMap(int guideMap);
    void FollowLesson(Scope& match);

    Scope& _app;
};
