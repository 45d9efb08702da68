#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct MapConfig;

// A button that selects a map, with the icon of the leader who goes there. Not used by the game yet.
class LevelSelection : public Component {
public:
    Ref<Button> ButtonClick;
    Ref<Label> LevelNameText;
    Ref<Image> HeroIcon;

    void Init(const MapConfig& /*map*/) {}  // Does nothing: the button does not show which map it selects.
    void SetHero(int heroId);               // Ignores an unknown id.
    void AddClickListener(const Owner& owner, std::function<void()> action);

    RECORD(LevelSelection, ButtonClick, LevelNameText, HeroIcon)
};
