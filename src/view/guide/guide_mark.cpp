/*
 * Announces marked elements on the event bus, so that listeners learn when one appears, is
 * clicked, changes its button's state or goes away. Started reports the mark and hooks up its
 * button, Updated polls that button if asked to, and Destroyed reports the end. The helpers test
 * whether an element is visible and attach marks by key while the guide is working.
 */
#include "view/guide/guide_mark.h"

#include <map>
#include <vector>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/rect_transform.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"

void GuideMark::Started() {
    const auto& events = GetScope().Need<EventBus>();
    // Comes before the search for a button, so marks without one are reported too.
    events.Dispatch<ON_ADD_GUIDE_MARK>(*this);
    _button = GetObject().GetWithin<Button>();
    if (!_button) return;
    // The starting state is only remembered. Updated reports later changes against it.
    _lastInteractable = _button->interactable;
    // The lambda outlives this call, but `events` refers to the bus itself and not to a local
    // object.
    _button->onClick.Listen(*this, [this, &events] { events.Dispatch<ON_CLICK_GUIDE_MARK>(*this); });
}

void GuideMark::Updated() {
    if (!ListenIntractableChange || !_button) return;
    // Unscaled time keeps the checks going when the game's time is slowed or stopped. A button
    // that changes and changes back between two checks is not reported.
    if (!_updates.IsDue(GetScope().Need<FrameClock>().UnscaledTime(), updateInterval)) return;
    if (_button->interactable == _lastInteractable) return;
    _lastInteractable = _button->interactable;
    GetScope().Need<EventBus>().Dispatch<ON_GUIDE_MARK_INTERACT_CHANGE>(*this);
}

void GuideMark::Destroyed() { GetScope().Need<EventBus>().Dispatch<ON_REMOVE_GUIDE_MARK>(*this); }

bool GuideMarkUtil::IsOnScreen(const RectTransform& element) {
    const Screen& screen = element.GetScope().Need<Screen>();
    const Rect all = {0, 0, float(screen.Width()), float(screen.Height())};
    // A partial overlap is enough: on a screen 1920 wide, an element from x = 1900 to 2000 counts,
    // and one that starts at 1950 doesn't.
    return !Intersection(element.WorldRect(), all).IsEmpty();
}

void GuideMarkUtil::AddGuideMarkByKey(Object& object, std::string_view key) {
    if (!object.GetScope().Get<GuideSystem>().IsGuideSystemWorking()) return;
    using enum GuideMarkType;
    // Built on the first call that gets here and then kept. The keys are views of string literals,
    // which live as long as the program. Since some types share a number, the marks for "forge_0"
    // and "lab.wall" both carry 28 and can't be told apart by type.
    static const std::map<std::string_view, std::vector<GuideMarkType>> GuideMarkTypeDictByKey = {
        {"food", {BuildingCategoryFood}},
        {"pop", {BuildingCategoryPopulation}},
        {"res", {BuildingCategoryResource}},
        {"battle", {BuildingCategoryBattle}},
        {"business", {BuildingCategoryBusiness}},
        {"farmland_0", {BuildingTabFarm}},
        {"house_0", {BuildingTabHouse}},
        {"logging_camp_0", {BuildingTabLog}},
        {"stone_quarry_0", {BuildingTabStone}},
        {"archer_camp_0", {BuildingTabMilitaryCamp}},
        {"bed_crossbow", {BuildingTabCrossbow}},
        {"forge_0", {BuildingTabForge}},
        {"yamen_0", {BuildingTabYamen}},
        {"wall_0", {BuildingTabWall}},
        {"lab.wall", {LabSelectTabWall}},
        {"soldier.add_soldier0", {LevelUpAddSoldier0}},
        {"soldier.add_soldier1", {LevelUpAddSoldier1}},
        {"soldier.add_soldier2", {LevelUpAddSoldier2}},
        {"all", {BuildingCategoryFood, BuildingCategoryPopulation, BuildingCategoryResource, BuildingCategoryBattle}},
        {"res_icon_ink", {ResourceIconInk}},
        {"res_icon_food", {ResourceIconFood}},
        {"res_production_ink", {ResourceProductionInk}},
        {"bph_resource_food", {BuildingPlaceHolderResourceFood}},
        {"bph_resource_wood", {BuildingPlaceHolderResourceWood}},
        {"building_head_ink_decrease", {BuildingHeadInkDecrease}},
        {"enemy_hint", {EnemyHint}},
    };
    const auto found = GuideMarkTypeDictByKey.find(key);
    if (found == GuideMarkTypeDictByKey.end()) return;
    // A key with several types puts one mark for each on the same object, so "all" adds four. An
    // unknown key adds none.
    for (const GuideMarkType type : found->second) object.Add<GuideMark>()->markType = type;
}
