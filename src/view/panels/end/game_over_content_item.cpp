/*
 * Shows one line of a result: a title, a score, a multiplier and, if a rule is given, the battle
 * experience earned. The item keeps the numbers and writes the texts, while its optional animation
 * component moves them. A score animation flashes the line and fills the experience bar. The
 * result animation counts the total up while it drains the score and the multiplier. Init must
 * come first, since the later calls use the values it stores.
 */
#include "view/panels/end/game_over_content_item.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "engine/text/rich_text.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/data/lookups/account_rules.h"
#include "view/sound/audio_manager.h"

namespace {

constexpr int MostSprites = 20;  // Scores below this repeat their sprite. Others show it once, before a number.
constexpr float ItemSeconds = 0.3f, BarSeconds = 0.25f, StepSeconds = 0.03f;
constexpr int ResultSteps = 20;
constexpr int MostPoints = 1'000;  // The most points that a bar animates: a server can send any score.

}  // namespace

// Stays null if the object has no animation; the methods below then return an empty tween or skip
// the movement.
void GameOverContentItem::Created() { _uiAnim = GetObject().Get<GameOverContentItemAnimation>(); }

void GameOverContentItem::Init(std::string_view title, int baseScore, float multiplier,
                               const BattleExpRulesConfig* battleExpRule, bool isEndless, std::string spriteTag) {
    TitleText->SetText(title);
    // DoShowItemAnimation reads the rule again later, so it must outlive the item's use.
    _battleExpRule = battleExpRule;
    _isEndless = isEndless;
    _spriteStr = std::move(spriteTag);
    if (PassExpText && battleExpRule) {
        const int earned = GetBattleExp(*battleExpRule, baseScore, isEndless).exp;
        PassExpText->SetText(fmt::format("{}+{}", Miscs::ToSpriteName("battle_pass_exp"), earned));
    }
    ChangeScore(baseScore, multiplier, false);
}

void GameOverContentItem::ChangeScore(int baseScore, float multiplier, bool useAnim) {
    // With a sprite, a score of 3 shows three sprites and 25 shows one sprite followed by 25.
    // Without a sprite, only the number appears, and a score below 1 leaves the text empty.
    const bool isAllSprites = !_spriteStr.empty() && baseScore < MostSprites;
    ScoreText->SetText(baseScore < 1  ? ""
                       : isAllSprites ? Miscs::Repeat(_spriteStr, baseScore)
                                      : _spriteStr + std::to_string(baseScore));
    const bool isMultiplied = !Miscs::Approximately(multiplier, 1.0f);
    MultiplierText->SetText(isMultiplied ? fmt::format("×{:.2f}", multiplier) : "");
    MultiplierText->GetObject().SetActive(isMultiplied);  // An empty text would leave a gap beside the score.
    // Has to run before the new values are stored, because it compares them with the old ones to
    // pop only what changed.
    if (useAnim && _uiAnim) _uiAnim->DoScoreAnimation(baseScore != _baseScore, multiplier != _multiplier, -1, -1);
    _baseScore = baseScore;
    _multiplier = multiplier;
}

Tween GameOverContentItem::DoShowItemAnimation() const {
    if (!_uiAnim) return {};
    // The values of -1 keep the experience bar out of the animation.
    if (!_battleExpRule) return _uiAnim->DoScoreAnimation(true, true, -1, -1);
    const BattleExp earned = GetBattleExp(*_battleExpRule, _baseScore, _isEndless);
    return _uiAnim->DoScoreAnimation(true, true, earned.exp, earned.fill);
}

Tween GameOverContentItem::DoShowResultAnimation() const {
    return _uiAnim ? _uiAnim->DoResultAnimation(_result, _resultPrefix) : Tween();
}

TweenSequence GameOverContentItemAnimation::DoScoreAnimation(bool scoreAnim, bool multiplierAnim, int battleExp,
                                                             float ratio) {
    // Completes the previous run before the colour is read. Otherwise, a half-faded flash would be
    // taken for the resting colour, and the line would grow brighter with each call.
    _seq.Complete();
    _seq = NewSequence();
    const Color color = BgImg->GetColor();
    BgImg->SetColor({color.r * 3, color.g * 3, color.b * 3, color.a * 3});
    _seq.Append(UiTweens::Tint(*BgImg, color, ItemSeconds));
    // Joined tweens run together with the flash, so the line and its changed numbers pop at the
    // same time.
    const auto pop = [&](const Ref<RectTransform>& holder, float scale) {
        _seq.Join(FadeInWithScale(*holder, ItemSeconds, 0, Vector3{1, 1, 1} * scale, {1, 1, 1}, EaseKind::InOutBack));
    };
    pop(ScaleHolder, 1.05f);
    if (scoreAnim) pop(ScoreTextHolder, 1.5f);
    if (multiplierAnim) pop(MultiplierTextHolder, 1.5f);
    if (battleExp > 0 || ratio > 0) _seq.Join(FillBar(battleExp, ratio));
    GetScope().Need<AudioManager>().Play("sfx_division_score_changed");
    return _seq;
}

// Fills the bar once for each point and then up to the remaining ratio. Two points and a ratio of
// 0.4 make two full bars and one to 0.4, in 0.75 s.
TweenSequence GameOverContentItemAnimation::FillBar(int battleExp, float ratio) const {
    const TweenSequence bar = NewSequence();
    for (int i = 0; i < std::min(battleExp, MostPoints); ++i) {
        bar.Append(UiTweens::Fill(*ProgressImage, 1, BarSeconds)).Call([this] {
            // Empties the bar for the next point and sends an icon flying from the holder's
            // current place.
            ProgressImage->SetFillAmount(0);
            const Vector3 place = FlyingIconBornHolder->Position();
            const BattleExpIconArg icon = {int(place.x), int(place.y)};
            GetScope().Need<EventBus>().Dispatch<ANIM_ADD_BATTLE_EXP>(icon);
        });
    }
    return bar.Append(UiTweens::Fill(*ProgressImage, ratio, BarSeconds));
}

TweenSequence GameOverContentItemAnimation::DoResultAnimation(int result, const std::string& prefix) {
    constexpr float TurnSeconds = 0.2f, Rise = 50;
    RectTransform& scores = ScoreCanvasGroup->GetRectTransform();
    const TweenSequence count = NewSequence();
    count.Append(UiTweens::MoveAnchored(scores, {scores.AnchoredPosition().x, Rise}, TurnSeconds));

    struct Drain {
        int score = 0;
        float multiplier = 1;
    };
    // Shared by the callbacks, which run after this method has returned.
    const auto drain = std::make_shared<Drain>();
    // Reads the score when the count begins, not when the sequence is built. A score of 50 gives
    // steps of -3, rounded up so that 20 steps cover all of it. A multiplier of 2 gives a factor
    // of about 0.966, whose twentieth power is one half. A multiplier of zero or less keeps the
    // factor 1, which avoids a division by zero.
    count.Call([this, drain] {
        const float multiplier = Item->GetMultiplier();
        *drain = {-int(std::ceil(float(Item->GetBaseScore()) / ResultSteps)),
                  multiplier > 0 ? std::pow(1 / multiplier, 1.0f / ResultSteps) : 1};
    });
    for (int step = 1; step <= ResultSteps; ++step) {
        // Captures by value, so the prefix is copied and outlives the caller's string. For a
        // result of 50, step 10 shows 25 and step 20 the full 50.
        count.Interval(StepSeconds).Call([=, this] {
            ResultText->SetText(fmt::format("{}{}", prefix, int(float(step) / ResultSteps * float(result))));
            Item->Add(drain->score, drain->multiplier, false);
        });
    }
    return count.Append(UiTweens::Fade(*ScoreCanvasGroup, 0, TurnSeconds));
}
