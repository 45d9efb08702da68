#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/core/match_setup.h"
#include "view/ui/framework/animation/ui_animator.h"

struct LeaderBuffConfig;

// The match's leader buffs that still have an effect.
std::vector<int> GetLastingLeaderBuffs(const Scope& scene);

// Shows a leader buff and the effects that it still has.
class GameInfoLeaderBuffNode : public Component {
public:
    Ref<Image> iconImage;
    Ref<Label> nameText, descText;

    void Init(int leaderBuffId);

    RECORD(GameInfoLeaderBuffNode, iconImage, nameText, descText)
};

// Not used by the game yet. A card with which the player chooses a leader buff.
class TabLeaderBuffItem : public Component {
public:
    Ref<Label> TitleText, DescText, QualityText;
    Ref<Image> Icon, QualityImage;
    Ref<Object> SelectImage;
    Event<> OnClicked;

    void Init(const LeaderBuffConfig& config);

    // `force` updates the animator even without a change.
    void SetSelected(bool select, bool force = false);
    void OnConfirm();

    void OnBtnClicked() { OnClicked.Raise(); }

    RECORD(TabLeaderBuffItem, TitleText, DescText, QualityText, Icon, QualityImage, SelectImage, OnClicked)
    HANDLERS(TabLeaderBuffItem, OnBtnClicked)

private:
    bool _isSelected = false;
};

// A buff of an endless run. A tap tells what it does.
class EndlessBuffIcon : public Component {
public:
    Ref<Image> QualityImage, IconImage;

    void Init(const EndlessBuffData& buff);
    void OnClick();

    RECORD(EndlessBuffIcon, QualityImage, IconImage)
    HANDLERS(EndlessBuffIcon, OnClick)

private:
    EndlessBuffData _buff;
};
