#pragma once

#include <string>
#include <string_view>

#include "engine/event/event_bus.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

class GameOverContentItemAnimation;
struct BattleExpRulesConfig;

// A line of a score, or the total below the lines.
class GameOverContentItem : public Component {
public:
    Ref<Label> TitleText, ScoreText, MultiplierText;
    Ref<Label> PassExpText;  // The pass experience that the line earns. May be null.

    // With a `spriteTag`, a low score is shown as sprites. Without a `battleExpRule`, the line earns no experience.
    void Init(std::string_view title, int baseScore, float multiplier, const BattleExpRulesConfig* battleExpRule = {},
              bool isEndless = false, std::string spriteTag = {});

    void ChangeScore(int baseScore, float multiplier, bool useAnim);
    void Add(int baseScore, float multiplier, bool useAnim) {
        ChangeScore(_baseScore + baseScore, _multiplier * multiplier, useAnim);
    }
    int GetBaseScore() const { return _baseScore; }
    float GetMultiplier() const { return _multiplier; }

    // Sets the total that DoShowResultAnimation counts up to.
    void SetResult(int result) { _result = result; }
    void SetResultPrefix(std::string prefix) { _resultPrefix = std::move(prefix); }

    Tween DoShowItemAnimation() const;
    Tween DoShowResultAnimation() const;

    RECORD(GameOverContentItem, TitleText, ScoreText, MultiplierText, PassExpText)

private:
    void Created() override;

    Ref<GameOverContentItemAnimation> _uiAnim;  // May be null.
    int _baseScore = 0;
    float _multiplier = 0;
    const BattleExpRulesConfig* _battleExpRule = nullptr;
    bool _isEndless = false;
    std::string _spriteStr;
    int _result = 0;
    std::string _resultPrefix;
};

// The place, in pixels, of a score line that has just earned a point of pass experience.
struct BattleExpIconArg {
    int x = 0, y = 0;
};
struct ANIM_ADD_BATTLE_EXP : EventWith<const BattleExpIconArg> {};

class GameOverContentItemAnimation : public UIAnimation {
public:
    Ref<Image> BgImg;
    Ref<RectTransform> ScaleHolder, ScoreTextHolder, MultiplierTextHolder;
    Ref<CanvasGroup> ScoreCanvasGroup;
    Ref<Label> ResultText;
    Ref<GameOverContentItem> Item;
    Ref<Image> ProgressImage;
    Ref<Object> FlyingIconBornHolder;

    // Pops up the score and multiplier. The bar fills `battleExp` times, then up to `ratio`. If both are -1, the bar
    // stays as it is.
    TweenSequence DoScoreAnimation(bool scoreAnim, bool multiplierAnim, int battleExp, float ratio);

    TweenSequence DoResultAnimation(int result, const std::string& prefix);

    RECORD_OF_BASE(GameOverContentItemAnimation, UIAnimation, BgImg, ScaleHolder, ScoreTextHolder, MultiplierTextHolder,
                   ScoreCanvasGroup, ResultText, Item, ProgressImage, FlyingIconBornHolder)

private:
    TweenSequence FillBar(int battleExp, float ratio) const;

    TweenSequence _seq;
};
