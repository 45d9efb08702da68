#pragma once

#include <string>
#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/units/progress/level_up_content.h"
#include "view/ui/framework/animation/ui_animator.h"

class MatchView;

// One card of a level-up. Each kind of choice has its own subclass and template.
class LevelUpTabBase : public Component {
public:
    Ref<::Button> Button;
    Ref<Image> QualityImage;  // Has the colour of the card's quality. May be null.
    Ref<Label> QualityText;   // Names the quality. May be null.
    Ref<Label> TitleText, LockReasonText;

    Event<> OnClick;

    void Init(const LevelUpSelection& selection);

    // Updates the parts of the card that change with the town, such as its lock.
    virtual void Refresh();

    void SetSelected(bool selected);
    void Confirm() const { Anim->Play("Confirm"); }

    // Returns the key of a text that tells why the player cannot choose the card, or "".
    std::string CheckUnlockable() const;

    virtual std::string GetSelectedIntro() const { return {}; }

    // The building whose production links the panel shows, or "".
    virtual std::string_view GetBuildingKey() const { return {}; }

    // The bond tags that the card is about, or "". IsAddBond: the card adds one unit to these bonds.
    struct BondTags {
        std::string tag_1, tag_2;
        bool IsAddBond = false;
    };
    virtual BondTags GetBondTag() const { return {}; }

    RECORD(LevelUpTabBase, Button, QualityImage, QualityText, TitleText, LockReasonText)

protected:
    virtual void OnInit(const LevelUpSelection& selection) = 0;
    virtual int GetQuality() const { return 0; }

    MatchView& GetMatch() const;

    // The quality of a unit's or building's card; 0 if there is no such card.
    int QualityOfCard(std::string_view key) const;

private:
    std::string_view WhatIsMissing() const;

    Ref<UIAnimator> Anim;
    LevelUpSelection _selection;
    bool _isSelected = false;
};
