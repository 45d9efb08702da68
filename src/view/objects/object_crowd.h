#pragma once

#include <array>

#include "engine/model/model_crowd.h"

// How a model looks, beyond its own colours.
struct ObjectLook {
    enum class Surface { Solid, Transparent, TransparentAlwaysTop };

    Surface surface = Surface::Solid;
    bool belongsToOtherPlayer = false;
    ModelTint tint;
};

// Gathers the models of one frame and draws them.
class ObjectCrowd {
public:
    explicit ObjectCrowd(bool castsShadow = true);

    void Clear();
    void Add(const Model& model, const Matrix4& place, const ObjectLook& look = {}, std::string_view clip = {},
             double seconds = 0);
    void AddPosed(const Model& model, const Matrix4& place, const ObjectLook& look, std::span<const Matrix4> parts) {
        GroupOf(look).crowd.AddPosed(model, place, parts, look.tint);
    }
    void Draw(DrawList& list) const;

private:
    struct Group {
        ModelCrowd crowd;
        Material material{"model"};
    };
    Group& GroupOf(const ObjectLook& look) { return _groups[2 * size_t(look.surface) + look.belongsToOtherPlayer]; }

    std::array<Group, 6> _groups;  // By surface and owner.
};
