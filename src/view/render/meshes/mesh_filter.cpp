/*
 * Builds its material once from the recorded fields, then draws the mesh whenever component and
 * object are active.
 */
#include "view/render/meshes/mesh_filter.h"

#include "engine/app/app.h"
#include "engine/object/object.h"

void MeshFilter::Created() {
    _material.emplace(shader, blend).alwaysOnTop = alwaysOnTop;
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        if (IsEnabled() && GetObject().IsActive()) list.Draw(mesh, *_material, GetObject().ToWorld(), &values);
    });
}
