#include "view/ui/widgets/followers/ui_scene_follower.h"

#include <cmath>
#include <utility>
#include <vector>

#include "engine/app/frame_events.h"
#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/ui_tweens.h"

// Moves all followers of a scene in one pass per frame, after the camera has its final place.
class SceneFollowers : public Owner {
public:
    explicit SceneFollowers(Scope& scene) : _scene(scene) {
        scene.Need<EventBus>().Listen<ON_CAMERA_SETTLED>(*this, [this] { MoveAll(); });
    }

    void Add(UISceneFollower& follower) { _followers.emplace_back(follower); }

    ScreenProjection Projection() const {
        const Screen& screen = _scene.Need<Screen>();
        return {_scene.Get<Camera>(), {float(screen.Width()), float(screen.Height())}};
    }

private:
    void MoveAll() {
        std::erase_if(_followers, [](const Ref<UISceneFollower>& follower) { return !follower; });
        const ScreenProjection projection = Projection();
        for (size_t next = 0; next < _followers.size(); ++next) {  // By index, because a follower may create another.
            UISceneFollower* follower = _followers[next].TryGet();
            if (follower && follower->IsEnabled() && follower->GetObject().IsActive())
                Guarded(typeid(*follower), [&] { follower->Follow(projection); });
        }
    }

    Scope& _scene;
    std::vector<Ref<UISceneFollower>> _followers;
};

void UISceneFollower::HangOver(const IconAnchor& anchor, Vector3 offsetInWorld) {
    following_obj = anchor.object;
    followConstantPos = !anchor.object;
    constantPos = anchor.position;
    offset = offsetInWorld;
    _companion = anchor.owner;
}

double UISceneFollower::GetTime() const {
    const FrameClock& clock = GetScope().Need<FrameClock>();
    return UseUnscaledTime ? clock.FixedUnscaledTime() : clock.FixedTime();
}

void UISceneFollower::FadeOutAfter(float seconds) {
    _life = Life::Fading;
    for (const Ref<Image>& image : GetObject().GetAllWithin<Image>())
        UiTweens::Fade(*image, 0, seconds).Unscaled(UseUnscaledTime);
    DelayDestroy(GetObject(), seconds);
}

void UISceneFollower::DelayDestroy(Object& object, float seconds) {
    GetScope().Need<Tweens>().After(object, seconds, [&object] { object.Destroy(); }).Unscaled(UseUnscaledTime);
}

void UISceneFollower::Created() { GetScope().Get<SceneFollowers>().Add(*this); }

void UISceneFollower::Destroyed() {
    GetScope().Need<EventBus>().Dispatch<ON_SCENE_FOLLOWER_DESTROYED>(std::as_const(*this));
}

void UISceneFollower::Started() {
    OnStart();
    if (_life == Life::Unborn) _life = auto_destroy_after > 0 ? Life::CountingDown : Life::Lasting;
    RecalculateDestroyTime();
    Follow(GetScope().Get<SceneFollowers>().Projection());
}

void UISceneFollower::Follow(const ScreenProjection& projection) {
    constexpr float FadeSeconds = 1;
    const bool followsPoint = follow && followConstantPos && (!_companion || _companion->Alive());
    if (_life == Life::CountingDown && GetTime() - _startTime >= auto_destroy_after) {
        FadeOutAfter(FadeSeconds);
    } else if (!followsPoint && !following_obj) {
        // A follower without a target is destroyed, but not before OnStart, which may still set one.
        return _life == Life::Unborn ? Park() : GetObject().Destroy();
    } else if (follow) {
        MoveOverPoint(projection);
        if (!followsPoint) return;
    }
    if (hide) Park();
}

// Runs even before OnStart, because a new follower is drawn in the frame that creates it.
void UISceneFollower::MoveOverPoint(const ScreenProjection& projection) {
    _screenPoint = projection.ToScreen((followConstantPos ? constantPos : following_obj->Position()) + offset);
    if (!std::isfinite(_screenPoint.x + _screenPoint.y)) return Park();  // The point is in the camera's plane.
    GetObject().SetPosition(_screenPoint);
    OnUpdate();
}

void UISceneFollower::Park() { GetObject().SetPosition({-1000, -1000, 0}); }
