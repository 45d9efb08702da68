#include "view/objects/object_crowd.h"

ObjectCrowd::ObjectCrowd(bool castsShadow) {
    using enum ObjectLook::Surface;
    for (const auto surface : {Solid, Transparent, TransparentAlwaysTop}) {
        for (const bool belongsToOtherPlayer : {false, true}) {
            Material& material = GroupOf({surface, belongsToOtherPlayer, {}}).material;
            material.castsShadow = castsShadow;
            material.blend = surface == Solid ? Blend::Opaque : Blend::Mixed;
            material.alwaysOnTop = surface == TransparentAlwaysTop;
            material.Set("_IsScenery", 1.0f);
            material.Set("_IsBuilding", 1.0f);
            material.Set("_BelongToOtherPlayer", float(belongsToOtherPlayer));
        }
    }
}

void ObjectCrowd::Clear() {
    for (Group& group : _groups) group.crowd.Clear();
}

void ObjectCrowd::Add(const Model& model, const Matrix4& place, const ObjectLook& look, std::string_view clip,
                      double seconds) {
    GroupOf(look).crowd.Add(model, place, clip, seconds, look.tint);
}

void ObjectCrowd::Draw(DrawList& list) const {
    for (const Group& group : _groups) group.crowd.Draw(list, group.material);
}
