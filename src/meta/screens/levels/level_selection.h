#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct MapConfig;

// Not used by the game yet.
// A free map to choose, with the leader who goes there.
class LevelSelection : public Component {
public:
    Ref<Button> ButtonClick;
    Ref<Label> LevelNameText;
    Ref<Image> HeroIcon;

    void Init(const MapConfig& /*map*/) {}  // Free maps all look the same.
    void SetHero(int heroId);               // Ignores a negative id.
    void AddClickListener(const Owner& owner, std::function<void()> action);

    RECORD(LevelSelection, ButtonClick, LevelNameText, HeroIcon)
};
