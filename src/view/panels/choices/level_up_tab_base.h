#pragma once

#include <string>
#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/units/progress/level_up_content.h"
#include "view/ui/framework/animation/ui_animator.h"

class MatchView;

// One card of a level-up's hand. Each kind of choice has a class that fills its template, whose UIAnimator may have the
// clips "Born" and "Confirm", and those of the flags "Marking", "Highlight" and "Locking".
class LevelUpTabBase : public Component {
public:
    Ref<::Button> Button;
    Ref<Image> QualityImage;  // Takes the colour of how rare it is,
    Ref<Label> QualityText;   // and this says it. Both may be missing.
    Ref<Label> TitleText, LockReasonText;

    Event<> OnClick;

    void Init(const LevelUpSelection& selection);

    // Tells anew what depends on the town, which goes on behind the panel.
    virtual void Refresh();

    void SetSelected(bool selected);
    void Confirm() const { Anim->Play("Confirm"); }

    // Why the player cannot choose it: the key of a text, or empty.
    std::string CheckUnlockable() const;

    // What it says of itself when it is selected.
    virtual std::string GetSelectedIntro() const { return {}; }

    // The building that it permits, or empty.
    virtual std::string_view GetBuildingKey() const { return {}; }

    // The tags that it concerns, or empty ones. IsAddBond: it adds a unit that has them.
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

    // The quality of the card for a unit or a building, owned or not; 0 when there is no such card.
    int QualityOfCard(std::string_view key) const;

private:
    std::string_view WhatIsMissing() const;

    Ref<UIAnimator> Anim;
    LevelUpSelection _selection;
    bool _isSelected = false;
};
