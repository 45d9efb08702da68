#pragma once

#include <string>

#include "engine/motion/ease.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

// An amount that can have a fraction. Only for display.
struct ResourceKeyPairFloat {
    std::string key;
    float count = 0;
};

// A number that rises and fades, for a resource that was just gained or lost.
// Set the resource in the frame that creates the view.
class UIResourceModifiedView : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> res_change_text, buff_text;
    Ref<RectTransform> moving_holder;
    Ref<Object> res_holder, buff_holder;

    bool moving = true;
    float showing_delay_max = 0.2f;  // The longest random delay. It keeps numbers from appearing all at once.
    float moving_delay = 0.6f, moving_duration = 0.8f;
    float moving_distance = 36;
    EaseKind animation_ease = EaseKind::InQuad;

    void SetResourcePair(const ResourceKeyPair& diff) { res_change_text->SetText(GetResourceRichText(diff)); }

    // Use a longer `delay` for each further view over the same building.
    void SetResourcePair(const ResourceKeyPair& diff, const IconAnchor& anchor, Vector3 offset, float delay);

    // The view stays until its anchor is gone or the caller destroys it.
    void SetResourcePairDontDestroy(const ResourceKeyPair& diff, const IconAnchor& anchor, Vector3 offset);
    void SetResourcePairFloatDontDestroy(const ResourceKeyPairFloat& diff, const IconAnchor& anchor, Vector3 offset);

    void SetResourceEnable(bool enable) { res_holder->SetActive(enable); }
    void SetBuffPointEnable(bool enable) { buff_holder->SetActive(enable); }

    // Text with sprites for the sign, the resource and each digit.
    static std::string GetResourceRichText(const ResourceKeyPair& diff);
    static std::string GetResourceFloatRichText(const ResourceKeyPairFloat& diff);

    RECORD(UIResourceModifiedView, canvasGroup, res_change_text, buff_text, moving_holder, res_holder, buff_holder,
           moving, showing_delay_max, moving_delay, moving_duration, moving_distance, animation_ease)

private:
    void Started() override;
    void Stay(const IconAnchor& anchor, Vector3 offset);
    UISceneFollower& Follower() const { return *GetObject().Get<UISceneFollower>(); }

    float _delay = 0;
};
