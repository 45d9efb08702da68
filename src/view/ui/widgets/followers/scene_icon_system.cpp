#include "view/ui/widgets/followers/scene_icon_system.h"

#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/object/get_or_add.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/dialogs/confirm_view.h"

SceneIconSystem::SceneIconSystem(Scope& scene)
    : _scene(scene),
      _iconHolder(CanvasUtil::GameCanvas(scene)->GetObject().Child("Icons")),
      _buildingIssueIconHolder(_iconHolder->Child("BuildingIssueIcon")) {
    scene.Need<EventBus>().Listen<ON_SCENE_FOLLOWER_DESTROYED>(*this, [this](const UISceneFollower& follower) {
        const auto icon = _icons.find(follower.icon_tag);
        if (icon != _icons.end() && icon->second == AnyRef(follower)) _icons.erase(icon);
    });
}

UISceneFollower& SceneIconSystem::Add(const std::string& key, const IconAnchor& anchor, Vector3 offset,
                                      Ref<Object> parent) {
    Object& icon = *_scene.Need<Templates>().Instantiate(key, parent ? *parent : *_iconHolder);
    UISceneFollower& follower = *GetOrAddComponent<UISceneFollower>(icon);
    follower.HangOver(anchor, offset);
    follower.icon_tag = _tagAmount++;
    _icons.emplace(follower.icon_tag, follower);
    return follower;
}

Ref<UISceneFollower> SceneIconSystem::Find(int tag) const {
    const auto icon = _icons.find(tag);
    return icon == _icons.end() ? Ref<UISceneFollower>() : icon->second;
}

void SceneIconSystem::RemoveSceneFollowerByTag(int tag) {
    const auto icon = _icons.find(tag);
    if (icon == _icons.end()) return;
    icon->second->GetObject().Destroy();
    _icons.erase(icon);
}

void SceneIconSystem::ShowConfirmView(std::string_view content) {
    _scene.Need<Templates>().Instantiate("confirm_view", *_iconHolder)->Get<ConfirmView>()->Show(content);
}

void SceneIconSystem::LogMissing(const std::string& key, const std::type_info& component) {
    LogError("prefab: {} has no component: {}", key, TypeName(component));
}
