#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Leads through the maps on which the game is taught. The app has one. A lesson begins anew each time.
class LessonRoads : public Owner {
public:
    explicit LessonRoads(Scope& app);

    // From the start scene to where the player belongs: the map on which his guide goes on, or the menu.
    void LeaveStart();

    // To one of the first maps: through the loading scene, or straight there behind whatever covers the screen.
    void GoToGuideMap(int guideMap);
    Task<> GoStraightToGuideMap(int guideMap);

    // Any lesson of the story, by its place there.
    void GoToLesson(int storyMap);

private:
    void ClaimMissedRewards(int guideMap);
    void DescribeGuideMap(int guideMap);
    void FollowLesson(Scope& match);

    Scope& _app;
};
