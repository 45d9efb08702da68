#pragma once

#include <optional>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

// An arrow towards a place where enemies may come out of the fog. A tap moves the view there.
class EnemyAttackHintIcon : public Component {
public:
    enum class Alarm { None, Approaching, Attacking };

    // A Dot is small enough to leave the fight visible.
    enum class Size { Sign, Dot, Hidden };

    Ref<Object> rotateHolder, iconHolder;
    Ref<RectTransform> light;  // Covers the sign. If the sign is at the screen's edge, the light moves outwards.
    Ref<Graphic> distanceIndicator;
    // Shows how far the enemies are from the marked place. The last colour means `baseDistance` tiles or more.
    Gradient distanceGradient;
    float baseDistance = 100;
    Ref<Graphic> touchArea;
    Ref<Label> text;
    // The text is shown only if the marked place is within this many tiles of the middle of the view.
    float textDisplayDistance = 10;

    // The text must not cover these places on the screen.
    std::vector<Rect> taken;

    std::optional<Rect> SpokenWords() const;  // The text's place on the screen; null if it is hidden.

    void SetDistance(float distance);
    void SetAlarm(Alarm alarm);
    void Resize(Size size);
    void GoThere();

    RECORD(EnemyAttackHintIcon, rotateHolder, iconHolder, light, distanceIndicator, distanceGradient, baseDistance,
           touchArea, text, textDisplayDistance)
    HANDLERS(EnemyAttackHintIcon, GoThere)

private:
    void Created() override;
    void Updated() override;
    void ShowText(bool shown);
    bool MoveTextToFreePlace();
    Rect PlaceOfWords() const;

    Ref<SceneFollowerInsideScreen> _follower;
    Ref<UIAnimation> _uiAnim;
    Size _size = Size::Sign;
    Alarm _alarm = Alarm::None;
    Color _textColor;
    bool _isTextDisplay = false, _isTextBelow = false;
};
