#pragma once

#include <map>
#include <string>

#include "engine/object/object.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// An icon, and the number by which it can be removed.
template <typename T>
struct SceneIcon {
    int tag = -1;
    Ref<T> view;
};

// The bars, icons and labels over the things of a match: scene.Get<SceneIconSystem>(). Offsets are in world units.
class SceneIconSystem : public Owner {
public:
    explicit SceneIconSystem(Scope& scene);

    using Bar = SceneIcon<ProgressBar>;
    Bar ShowBuildingProgressBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("building_progress_bar", anchor, offset);
    }
    Bar ShowBuildingHealthBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("building_health_bar", anchor, offset);
    }
    Bar ShowBuildingTimerBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("building_timer_bar", anchor, offset);
    }
    Bar ShowBuildingAttackBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("building_attack_bar", anchor, offset);
    }
    Bar ShowBuildingAttackHealthBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("building_attack_health_bar", anchor, offset);
    }
    Bar ShowBossHealthBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("boss_health_bar", anchor, offset);
    }
    Bar ShowBossHealthBarShort(const IconAnchor& anchor, Vector3 offset) { return ShowEnemyHealthBar(anchor, offset); }
    Bar ShowEnemyHealthBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("enemy_health_bar", anchor, offset);
    }
    Bar ShowSoldierDecayBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("soldier_decay_bar", anchor, offset);
    }
    Bar ShowRemoveNrResourceBar(const IconAnchor& anchor, Vector3 offset) {
        return Show<ProgressBar>("natural_resource_remove_bar", anchor, offset);
    }
    SceneIcon<UISceneFollower> ShowEnemyPosTagIcon(const IconAnchor& anchor, Vector3 offset) {
        return Show<UISceneFollower>("enemy_hint_icon", anchor, offset);
    }

    // Shows any template with a T at its root. Without a `parent`, the icon is behind the HUD.
    template <typename T>
    SceneIcon<T> Show(const std::string& key, const IconAnchor& anchor, Vector3 offset, Ref<Object> parent = {});

    // Returns the follower that moves the icon, or null if the icon is gone.
    Ref<UISceneFollower> Find(int tag) const;

    // Does nothing if the icon is already gone.
    void RemoveSceneFollowerByTag(int tag);

    // Not used yet. Shows a notice with one button, behind the HUD.
    void ShowConfirmView(std::string_view content);

    // The parent of icons that belong to a place in the town. It is behind the HUD.
    Object& IconHolder() const { return *_iconHolder; }

    // The parent of icons that fade out while certain screens are open.
    Object& IssueIconHolder() const { return *_buildingIssueIconHolder; }

private:
    UISceneFollower& Add(const std::string& key, const IconAnchor& anchor, Vector3 offset, Ref<Object> parent);
    static void LogMissing(const std::string& key, const std::type_info& component);

    Scope& _scene;
    const Ref<Object> _iconHolder, _buildingIssueIconHolder;
    std::map<int, Ref<UISceneFollower>> _icons;
    int _tagAmount = 0;
};

template <typename T>
SceneIcon<T> SceneIconSystem::Show(const std::string& key, const IconAnchor& anchor, Vector3 offset,
                                   Ref<Object> parent) {
    UISceneFollower& follower = Add(key, anchor, offset, parent);
    const Ref<T> view = follower.GetObject().Get<T>();
    if (!view) LogMissing(key, typeid(T));
    return {follower.icon_tag, view};
}
