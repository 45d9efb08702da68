#pragma once

#include <string>

#include "engine/motion/ease.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

// An amount with a fraction, only to show it.
struct ResourceKeyPairFloat {
    std::string key;
    float count = 0;
};

// What a building or a tile has just given or taken: a number that pops up over it, rises and fades. The caller sets
// the change in the same frame:
//
//     icons.Show<UIResourceModifiedView>("res_modified_view", building, {}).view->SetResourcePair({"wood", -25});
class UIResourceModifiedView : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> res_change_text, buff_text;
    Ref<RectTransform> moving_holder;
    Ref<Object> res_holder, buff_holder;

    bool moving = true;
    float showing_delay_max = 0.2f;  // The longest random delay, so that many do not pop up as one.
    float moving_delay = 0.6f, moving_duration = 0.8f;
    float moving_distance = 36;
    EaseKind animation_ease = EaseKind::InQuad;

    void SetResourcePair(const ResourceKeyPair& diff) { res_change_text->SetText(GetResourceRichText(diff)); }

    // Shows the change over `anchor`. If several views pop up over one building, each needs a longer `delay` than the
    // one before.
    void SetResourcePair(const ResourceKeyPair& diff, const IconAnchor& anchor, Vector3 offset, float delay);

    // These stay until what they hang over goes, or the caller destroys them.
    void SetResourcePairDontDestroy(const ResourceKeyPair& diff, const IconAnchor& anchor, Vector3 offset);
    void SetResourcePairFloatDontDestroy(const ResourceKeyPairFloat& diff, const IconAnchor& anchor, Vector3 offset);

    void SetResourceEnable(bool enable) { res_holder->SetActive(enable); }
    void SetBuffPointEnable(bool enable) { buff_holder->SetActive(enable); }

    // The change in sprites: a sign, the resource, and the number digit by digit.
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
