#pragma once

#include <functional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

class Scope;
struct HeroConfig;

// Whether the player has this leader. Without an account, he has only the default leader.
bool HasHero(Scope& scope, const HeroConfig& hero);

// A leader whom the player has, can unlock now, or cannot unlock yet.
class HeroButton : public Component {
public:
    // CardLevelText, DetailButton, DetailButtonText and SelectImage may be null.
    Ref<Image> IconImg;
    Ref<Label> NameText, CountText, CardLevelText, LockedText;
    Ref<Button> ButtonClick, DetailButton;
    Ref<Label> DetailButtonText;
    Ref<Object> LokcedTab, CanUnlockTab, SelectImage;
    bool portrait = false;  // Shows the portrait instead of the icon.

    void Init(const HeroConfig& hero);
    void RefreshContent();
    void SetSelected(bool selected);

    // A click on a locked leader only shows a hint.
    void AddClickListener(const Owner& owner, std::function<void()> action);

    RECORD(HeroButton, IconImg, NameText, CountText, CardLevelText, LockedText, ButtonClick, DetailButton,
           DetailButtonText, LokcedTab, CanUnlockTab, SelectImage, portrait)

private:
    void Created() override;

    const HeroConfig* _hero = nullptr;
};
