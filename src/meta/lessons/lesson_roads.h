#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Leads through the maps on which the game is taught. Lessons always start from the beginning.
class LessonRoads : public Owner {
public:
    explicit LessonRoads(Scope& app);

    // Leaves the start scene for the map on which the player's guide goes on, or for the menu.
    void LeaveStart();

    // GoToGuideMap shows the loading scene. GoStraightToGuideMap loads the map behind whatever covers the screen.
    void GoToGuideMap(int guideMap);
    Task<> GoStraightToGuideMap(int guideMap);

    // Opens any lesson, by its index in the story.
    void GoToLesson(int storyMap);

private:
    void ClaimMissedRewards(int guideMap);
    void DescribeGuideMap(int guideMap);
    void FollowLesson(Scope& match);

    Scope& _app;
};
