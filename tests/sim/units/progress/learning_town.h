#pragma once

#include "sim/building/small_town.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_controller.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/progress/progress_events.h"

// A small town with discoveries. Its well is a lab, and the number of houses is limited.
struct LearningTables : SmallTownTables {
    enum Discovery { Farming, Joinery, Council };

    LearningTables() {
        Set<LabItemConfig>({
            {.id = Farming,
             .key = "farming",
             .unlock_buildings = {"farmland_0", "farmland_1"},
             .unlock_resources = {"food"}},
            {.id = Joinery, .key = "joinery", .unlock_buildings = {"house_1"}, .headquarter_level = 1},
            {.id = Council, .key = "headquarter_council", .prerequisites = "0&1"},
        });
        Set<LabConfig>({{.key = "well", .speed = 5}});
        Set<LevelConfig>({{.need_exp = 100, .gain_points = 2, .res_keys = {"wood", "food"}, .res_counts = {30, 20}},
                          {.level = 1, .need_exp = 200}});
        Set<ItemConfig>({{.id = 0, .detailed_key = "house_0", .type = ItemType::BuildingCard},
                         {.id = 1, .detailed_key = "well", .type = ItemType::BuildingCard}});
        Set<DuplicateItemConfig>({{.id = 0, .building_key = "house_0", .count = 2, .prerequisite_lab_item = Farming},
                                  {.id = 1, .building_key = "well", .count = 1, .prerequisite_lab_item = Joinery}});
        Set<BuildingWeaponConfig>({{.key = "tower_lv1"}});
        buildings[House].need_count = true;
        buildings[House].property_config.gain_exp = 3;
        buildings[House2].property_config.gain_exp = 10;
    }
};

struct LearningTown : SmallTown {
    explicit LearningTown(SmallTownTables tables = LearningTables(), MatchSetup setup = {}, RunSave save = {})
        : SmallTown(std::move(tables), std::move(setup), std::move(save)) {}

    void Research(std::string key) { Order(UnlockLab{.key = std::move(key)}); }
    void Earn(int exp) { Need<LevelUpController>().AddExp(exp); }

    // How often the last tick sent this cue to the screen.
    template <typename Cue>
    int Told() {
        int count = 0;
        EventBus screen;
        Owner player;
        screen.Listen<Cue>(player, [&](auto&&...) { ++count; });
        Need<Cues>().RaiseOn(screen);
        return count;
    }

    LabModel& lab = Need<LabModel>();
    LevelUpModel& levels = Need<LevelUpModel>();
    LevelUpRequests& requests = Need<LevelUpRequests>();
};
