#pragma once

#include "engine/motion/curve.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A slot machine's reel with the icons of leader buffs. It stops at one of the match's buffs.
class RandomBuffNode : public Component {
public:
    Ref<Button> clickButton;
    Ref<Label> nameText, descText;
    Ref<Object> iconHolder, descHolder, helpHolder;
    Ref<Image> iconImage0, iconImage1;  // Both roll through iconHolder, one after the other.
    Curve easeCurve = Curve::Straight({{0, 0}, {1, 1}});
    float scrollSpeed = 1000;  // Units a second.

    // The reel turns `loops` times before it stops at the buff.
    void Init(int leaderBuffId, int loops);

    void OnClick();

    RECORD(RandomBuffNode, clickButton, nameText, descText, iconHolder, descHolder, helpHolder, iconImage0, iconImage1,
           easeCurve, scrollSpeed)
    HANDLERS(RandomBuffNode, OnClick)

private:
    void ShowIcon(Image& slot, int leaderBuffId) const;
    void ShowPass(Image& slot, float passes) const;
    void OnScrollComplete(int leaderBuffId);

    float _way = 0;  // The distance from the window's middle at which an icon is just outside.
    bool _showIcon = true;
};
