#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Leads through the maps on which the game is taught. The app has one. A lesson begins anew each time.
class LessonRoads : public Owner {
public:
    explicit LessonRoads(Scope& app);

    // The map on which a new player's guide goes on; -1 when he has seen it all.
    int NextGuideMap() const;

    // Into that map, or another of his first ones: through the loading scene, or straight there behind whatever covers
    // the screen.
    void GoToGuideMap(int guideMap);
    Task<> GoStraightToGuideMap(int guideMap);

    // Any lesson of the story, by its place there.
    void GoToLesson(int storyMap);

private:
    void DescribeGuideMap(int guideMap);
    void FollowLesson(Scope& match);

    Scope& _app;
};
