#include "view/lessons/lessons.h"

#include <array>
#include <string_view>

#include "sim/match/match_view.h"
#include "view/lessons/guide_task_line.h"
#include "view/lessons/levels/economy_lessons.h"
#include "view/lessons/levels/first_lessons.h"
#include "view/lessons/levels/military_lessons.h"
#include "view/lessons/weak_guide_level.h"

namespace {

struct Guide {
    std::string_view key;  // The rules of the guide's match are in guide_rules.cpp, under the same key.
    void (*add)(Object& root);
};

template <typename Level>
void AddLesson(Object& root) {
    root.Add<GuideTaskLine>();
    root.Add<Level>();
}

constexpr std::array Guides = {
    Guide{"guide_level_intro", AddLesson<GuideLevelIntro>},
    Guide{"guide_level_1", AddLesson<GuideLevel1>},
    Guide{"guide_level_2", AddLesson<GuideLevel2>},
    Guide{"guide_level_ink", AddLesson<GuideLevelInk>},
    Guide{"guide_level_farmland", AddLesson<GuideLevelFarmland>},
    Guide{"guide_level_logging_camp", AddLesson<GuideLevelLoggingCamp>},
    Guide{"guide_level_soldier", AddLesson<GuideLevelSoldier>},
    Guide{"guide_level_defense_tower", AddLesson<GuideLevelDefenseTower>},
    Guide{"guide_level_trap", AddLesson<GuideLevelTrap>},
    Guide{"guide_level_production_line", AddLesson<GuideLevelProductionLine>},
    Guide{"guide_level_test", AddLesson<GuideLevelTest>},
    Guide{"weak_guide_level", [](Object& root) { root.Add<WeakGuideLevel>(); }},
};

}  // namespace

void AddGuide(Object& root) {
    const auto& setup = root.GetScope().Need<MatchView>().Read<MatchSetup>();
    if (setup.isPlayBack) return;  // The record contains what the guide did.
    const auto guide = std::ranges::find(Guides, setup.lesson.guide, &Guide::key);
    if (guide != Guides.end()) guide->add(*root.AddChild("guide"));
}
