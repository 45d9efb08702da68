#pragma once

#include <vector>

#include "engine/time/beat.h"
#include "engine/ui/core/image.h"

class GameTimer;

// The coming waves, bosses and changes of the weather, as icons that slide towards the present.
class TimelinePanel : public Component {
public:
    Ref<RectTransform> ContentRoot;
    Ref<Image> FillBar;

    RECORD(TimelinePanel, ContentRoot, FillBar)

private:
    struct Node {
        int StartTime = 0;  // In seconds of the match.
        const char* prefab = nullptr;
        Ref<RectTransform> icon = {};  // Null until the event is near enough to be shown.
    };

    void Started() override;
    void Updated() override;

    void ConstructTimeline();
    void PopOut(RectTransform& icon) const;
    Ref<RectTransform> PopIn(const char* prefab) const;

    const GameTimer* _timer = nullptr;
    std::vector<Node> _timelineNodeDataList;  // Future events, the next one first.
    int _timelineShowLength = 1;              // How many seconds ahead the panel shows events.
    Beat _updates;
};
