#pragma once

#include <optional>

#include "engine/draw/camera.h"
#include "engine/event/event_bus.h"
#include "engine/object/object.h"
#include "engine/record/math_json.h"

// What an icon hangs over. The icon ends with the object or the owner.
struct IconAnchor {
    IconAnchor(Object& followed) : object(followed) {}
    IconAnchor(Vector3 place) : position(place) {}
    IconAnchor(const Owner& somebody, Vector3 place) : position(place), owner(somebody) {}

    Ref<Object> object;
    Vector3 position;
    std::optional<OwnerRef> owner;
};

// Keeps its element over an object or a point. Set one of them in the frame that creates the follower.
class UISceneFollower : public Component {
public:
    // Can be called again, to move the element.
    void HangOver(const IconAnchor& anchor, Vector3 offsetInWorld);

    Ref<Object> following_obj;
    bool followConstantPos = false;  // Follows `constantPos` instead of `following_obj`.
    Vector3 constantPos;
    Vector3 offset;  // In world units.

    bool follow = true;
    bool hide = false;         // Keeps it off the screen, unless it is following an object.
    bool insideScreen = true;  // Whether a SceneFollowerInsideScreen stays inside the screen.

    int icon_tag = 0;              // The number by which its creator finds it.
    float auto_destroy_after = 0;  // In seconds from its start; then it fades. 0: never.
    bool UseUnscaledTime = false;

    void SetInsideScreen(bool enable) { insideScreen = enable; }

    double GetTime() const;
    void RecalculateDestroyTime() { _startTime = GetTime(); }
    void FadeOutAfter(float seconds);
    void DelayDestroy(Object& object, float seconds);

    RECORD(UISceneFollower, following_obj, followConstantPos, constantPos, offset, follow, hide, insideScreen, icon_tag,
           auto_destroy_after, UseUnscaledTime)

protected:
    virtual void OnStart() {}
    virtual void OnUpdate() {}  // Called each time the follower has moved to its point.

    void Created() override;
    void Destroyed() override;

    // The point's position on the screen, in pixels. z is the distance in front of the camera, in world units.
    Vector3 ScreenPoint() const { return _screenPoint; }

private:
    friend class SceneFollowers;
    enum class Life { Unborn, Lasting, CountingDown, Fading };

    void Started() final;
    void Follow(const ScreenProjection& projection);
    void MoveOverPoint(const ScreenProjection& projection);
    void Park();

    Life _life = Life::Unborn;
    std::optional<OwnerRef> _companion;  // If set, the follower ends with this owner.
    double _startTime = 0;
    Vector3 _screenPoint;
};

// Raised when a follower is destroyed. Several followers can have the same tag, so compare the follower itself.
struct ON_SCENE_FOLLOWER_DESTROYED : EventWith<const UISceneFollower> {};
