#pragma once

#include <optional>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

// An arrow towards a place where enemies will come out of the fog. When these have set out and when they are there it
// says so, and becomes more urgent. While the view is elsewhere, a tap leads there.
class EnemyAttackHintIcon : public Component {
public:
    // A dot hides little of a fight that the player sees. Where signs crowd, all but one are hidden.
    enum class Size { Sign, Dot, Hidden };

    Ref<Object> rotateHolder, iconHolder;
    Ref<RectTransform> light;  // At the rim it shines from there: what lies below is not meant.
    Ref<Graphic> distanceIndicator;
    Gradient distanceGradient;  // From near to `baseDistance`, in units of the world.
    float baseDistance = 100;
    Ref<Graphic> touchArea;
    Ref<Label> text;
    float textDisplayDistance = 10;  // The words show when the view is so near.

    std::vector<Rect> taken;  // Where its words may not lie: on other icons, and on the words of more urgent ones.

    std::optional<Rect> SpokenWords() const;  // Where its words lie on the screen. Null while it has none.
    int Urgency() const { return _urgency; }  // Grows with the alarm.

    void SetDistance(float distance);
    void ResponseForEnemyGenerate(bool areMany);
    void ResponseForEnemyArrived();
    void ResetResponse();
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
    Color _textColor;
    bool _isTextDisplay = false, _isTextBelow = false;
    int _urgency = 0;  // At 0 it shows no alarm.
};
