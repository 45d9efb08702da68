#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

class Scope;
struct HeroConfig;

// Whether the player has this leader. Without an account there is the first one, with the cards that everybody has.
bool HasHero(Scope& scope, const HeroConfig& hero);

// A leader: one whom the player has, one whom he could win now, or one who is locked and says what for. The same tile
// serves the choice before a match, the page of cards and the box that shows the chosen one.
class HeroButton : public Component {
public:
    Ref<Image> IconImg;
    Ref<Label> NameText, CountText, CardLevelText, LockedText;
    Ref<Button> ButtonClick, DetailButton;
    Ref<Label> DetailButtonText;
    Ref<Object> LokcedTab, CanUnlockTab, SelectImage;  // The level and the second button may be missing.
    bool portrait = false;                             // Else it shows the small icon.

    void Init(const HeroConfig& hero);
    void RefreshContent();
    void SetSelected(bool selected);

    // A locked one only says that it is.
    void AddClickListener(const Owner& owner, std::function<void()> action);

    RECORD(HeroButton, IconImg, NameText, CountText, CardLevelText, LockedText, ButtonClick, DetailButton,
           DetailButtonText, LokcedTab, CanUnlockTab, SelectImage, portrait)

private:
    void Created() override;

    const HeroConfig* _hero = nullptr;
};
