/*
 * Holds small test components for scenes: a list of the stock, a launcher of random weapons and a
 * logger of child counts. They work independently of each other. Each one asks IsTestDue in
 * Updated whether its interval has passed, and keeps the time of its last run in a member of its
 * own.
 */
#include "devtools/scene_tests.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/log.h"
#include "engine/random/random.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/text/label.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_trials.h"
#include "sim/match/match_view.h"
#include "view/resources/prefab_manager.h"
#include "view/scenes/match_runner.h"

namespace {

// Sets `last` to the present time, so missed runs are not made up for. With an interval of 0.5 and
// a last run at 10, a call at 10.7 is due, and the next run comes at 11.2 or later.
bool IsTestDue(double now, float interval, double& last) {
    if (now - last < interval) return false;
    last = now;
    return true;
}

}  // namespace

void UITestPanel::Created() {
    constexpr int Lines = 10;
    for (int line = 0; line < Lines; ++line) {
        Object& made = *GetScope().Need<Templates>().Instantiate("tool_part_resource", *lines);
        _textList.push_back(made.GetWithin<Label>());
        _textList.back()->SetText(GetScope().Need<Localization>().Translate("尚未发现"));
    }
}

void UITestPanel::Updated() {
    if (!IsTestDue(GetScope().Need<FrameClock>().FixedTime(), updateInterval, _lastUpdateTime)) return;
    const auto& stock = GetScope().Need<MatchView>().Read<ResourceModel>().GetResourceList();
    const auto& resources = GetScope().Need<Configurator>().Get<ResourceConfig>();
    const auto& texts = GetScope().Need<Localization>();
    // The stock may hold fewer entries than there are lines, or more, so the shorter of the two
    // ends the loop.
    for (size_t place = 0; place < std::min(stock.size(), _textList.size()); ++place) {
        const auto& [id, count] = stock[place];
        _textList[place]->SetText(
            fmt::format("{} {}: {}", id, texts.GetResourceNameByKey(resources.At(id)->key), count));
    }
}

void WeaponTest::Started() {
    // A default position counts as not set and is replaced by the map's centre.
    if (startPos != Vector3()) return;
    const TileIndex hall = GetScope().Need<MatchView>().Read<MapController>().GetMapCenter();
    startPos = MapAlgorithms::GetTilePositionByTileIndex(hall);
}

void WeaponTest::Updated() {
    if (IsTestDue(GetScope().Need<FrameClock>().FixedTime(), spawnInterval, _lastSpawnTime)) Fire();
}

void WeaponTest::Fire() {
    constexpr float Nearest = 6, Farthest = 12;
    auto& random = GetScope().Need<Random>();
    const auto& weapons = GetScope().Need<Configurator>().Get<WeaponConfig>().Rows();
    const WeaponConfig& weapon = weapons[size_t(random.Int(0, int(weapons.size())))];
    const float angle = random.Float(0, 2 * std::numbers::pi_v<float>);
    const float distance = std::sqrt(random.Float(0, 1)) * random.Float(Nearest, Farthest);
    // Both ends of the flight are at height 1. An angle of 0 and a distance of 6 aim 6 further
    // along x, with z unchanged.
    const auto placeAt = [](float x, float z) { return Vector3d(Fix(double(x)), 1, Fix(double(z))); };
    MatchTrials::LaunchWeapon(
        GetScope().Need<HostedMatch>().match, weapon.id, placeAt(startPos.x, startPos.z),
        placeAt(startPos.x + std::cos(angle) * distance, startPos.z + std::sin(angle) * distance));
    // The label is optional.
    if (shown) shown->SetText(fmt::format("{}: {}", weapon.id, weapon.key));
}

void LogChildCount::Updated() {
    if (IsTestDue(GetScope().Need<FrameClock>().UnscaledTime(), interval, _lastUpdateTime))
        LogInfo("{} has {} children", GetObject().name, GetObject().ChildCount());
}
