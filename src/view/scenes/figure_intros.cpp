#include "view/scenes/figure_intros.h"

#include <algorithm>
#include <string>

#include "sim/data/localization.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/units/ringer.h"

namespace {

class FigureUnderFinger {
public:
    FigureUnderFinger(const CameraUtil& view, Vector2 finger, float reach)
        : _view(view), _finger(finger), _reach(reach) {}

    // True if this figure is within the finger's reach, and nearer than all figures found before.
    bool IsNext(Vector3 feet) {
        constexpr float Height = 1.2f, ShareOfScreen = 0.03f;
        const Vector3 foot = _view.WorldToScreenPoint(feet),
                      head = _view.WorldToScreenPoint(feet + Vector3{0, Height, 0});
        const float reach = _reach * std::max(head.y - foot.y, _view.ScreenSize().y * ShareOfScreen);
        const float distance = Distance(_finger, Vector2{foot.x + head.x, foot.y + head.y} / 2);
        if (distance > reach || distance >= _nearest) return false;
        _nearest = distance;
        return true;
    }

private:
    const CameraUtil& _view;
    const Vector2 _finger;
    const float _reach;
    float _nearest = 1e9f;
};

}  // namespace

bool OnClickFigure(Scope& scene, Vector2 pixel, float reach) {
    const auto& match = scene.Need<MatchView>();
    const auto& texts = scene.Need<Localization>();
    FigureUnderFinger figure(scene.Get<CameraUtil>(), pixel, reach);
    std::string name, description;
    const auto describe = [&](const std::string& who) {
        name = texts.GetLocalizedStr("figure_name_" + who);
        description = texts.GetLocalizedStr("figure_description_" + who);
    };

    const auto& army = match.Read<SoldierModel>();
    for (const SoldierDao* soldier : army.GetPlayerSoldierList()) {
        const Vector3d place = match.Read<SoldierBehaviourSystem>().GetSoldierPositionById(soldier->soldier_id);
        if (!figure.IsNext(place.ToVector3())) continue;
        const std::string kind = army.GetSoldierGroupById(soldier->group_id)->Key();
        name = texts.GetSoldierNameBykey(kind);
        description = texts.GetLocalizedStr("soldier_description_" + kind);
    }
    for (const QuadrantData& enemy : match.Read<EnemyGrid>().All()) {
        // Null if the enemy no longer exists.
        const auto* body = match.Read<World>().TryGet<const EnemyAttackComponent>(enemy.Enemy);
        if (!enemy.InsideMap || !body || !figure.IsNext(Standing(enemy.Position).ToVector3())) continue;
        name = texts.GetEnemyNameByKey(body->Config->key);
        description = texts.GetLocalizedStr("figure_description_enemy");
    }
    for (const Vector3 ringer : scene.Need<RingerSystem>().Places()) {
        if (figure.IsNext(ringer)) describe("ringer");
    }
    for (const PackSearchPoints& pack : match.Read<MapController>().GetSearchPacks()) {
        if (figure.IsNext(MapAlgorithms::GetTilePositionByTileIndex(pack.points.front()))) describe("explorer");
    }
    if (name.empty()) return false;
    const auto intro =
        scene.Need<UIViewSystem>().Show<NaturalResourceIntroView>("nr_resource_intro_view", name, description);
    if (intro) intro->PlaceOver(pixel);
    return true;
}
