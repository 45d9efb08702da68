#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/story/game_map_manager.h"
#include "sim/data/rows/map_rows.h"

// A copy of a story map's row. Not used by the game yet.
struct MapNode {
    StoryMapConfig config;
    RECORD(MapNode, config)
};

// A button on the story's chart, for one map. The name of a locked map is hidden.
class StoryMapNode : public Component {
public:
    Ref<Label> TextName, TextPassed;
    Ref<Button> ButtonClick;
    Ref<Image> IconNormal, IconPassed, IconLocked;
    Ref<RectTransform> PassAnimationHolder;

    Event<> OnClickedAction;

    void Init(const StoryMapConfig& row);
    void SetSelected(bool selected);

    bool IsLocked() const { return State() == StoryMapUnlockState::NotUnlock; }
    bool IsPassed() const { return State() == StoryMapUnlockState::Passed; }

    void PlayPass();
    void OnButtonClick() { OnClickedAction.Raise(); }

    RECORD(StoryMapNode, TextName, TextPassed, ButtonClick, IconNormal, IconPassed, IconLocked, PassAnimationHolder)
    HANDLERS(StoryMapNode, OnButtonClick)

private:
    StoryMapUnlockState State() const;  // A player without an account may try all maps.

    int _storyMap = -1;
};
