/*
 * Keeps a list of damage figures up to date while the match runs. Every tenth of a second the
 * panel takes the match's records, sorts them and writes them into its rows. Rows are created on
 * demand and reused, so a row can show another unit after each refresh.
 */
#include "view/panels/end/damage_record_panel.h"

#include <algorithm>
#include <functional>

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/resources/prefab_manager.h"

void DamageRecordItem::Init(std::string_view key, int64_t damage) {
    auto& icons = GetScope().Need<PrefabManager>();
    // The record does not tell what its key stands for; a key found in the building table is a
    // building, any other a soldier.
    const bool isBuilding =
        GetScope().Need<MatchView>().Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    Icon->SetSprite(isBuilding ? icons.GetBuildingIconSprite(key, false) : icons.GetSoldierIconSprite(key, false));
    NameText->SetKey((isBuilding ? "building_name_" : "soldier_name_") + std::string(key));
    DamageText->SetText(std::to_string(damage));
}

void DamageRecordPanel::Updated() {
    constexpr double UpdateInterval = 0.1;
    // Unscaled time keeps the list refreshing while the game is paused or sped up.
    if (_updates.IsDue(GetScope().Need<FrameClock>().UnscaledTime(), UpdateInterval)) RefreshDamageList();
}

void DamageRecordPanel::RefreshDamageList() {
    std::vector<DamageRecordDao> records = GetScope().Need<MatchView>().Read<MatchEnd>().DamageRecords();
    // The stable sort keeps rows with equal damage from swapping places.
    std::ranges::stable_sort(records, std::greater(), &DamageRecordDao::total_damage);
    while (_uiList.size() < records.size())
        _uiList.push_back(
            GetScope().Need<Templates>().Instantiate("damage_record_item", *Content)->Get<DamageRecordItem>());
    for (size_t i = 0; i < records.size(); ++i) _uiList[i]->Init(records[i].key, records[i].total_damage);
}
