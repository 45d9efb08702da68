#include "meta/screens/story/lessons_page.h"

#include "engine/template/templates.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/lessons/lesson_roads.h"
#include "online/player/match_player.h"
#include "online/player/story/game_map_manager.h"
#include "sim/data/guide_rules.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/hints/hint_view.h"

void LessonsPage::OnAwake() {
    const auto& tables = GetScope().Need<Configurator>();
    for (const StoryMapConfig& lesson : tables.Get<StoryMapConfig>()) {
        const MapConfig* map = tables.Get<MapConfig>().At(lesson.map_id);
        if (map && RulesOfGuide(map->guide).inLesson) AddLesson(lesson);
    }
}

void LessonsPage::AddLesson(const StoryMapConfig& lesson) {
    const auto* story = PlayerScope(GetScope()).Find<GameMapManager>();
    const auto state = story ? story->GetStoryMapUnlockState(lesson.id) : StoryMapUnlockState::CanPlay;
    const bool isLocked = state == StoryMapUnlockState::NotUnlock;
    Object& button = *GetScope().Need<Templates>().Instantiate("menu_lesson_button", *lessonHolder);
    button.Child("title")->Get<Label>()->SetKey("map_name_" + lesson.desc_key);
    button.Child("text")->Get<Label>()->SetKey("map_desc_" + lesson.desc_key);
    button.Child("lock")->SetActive(isLocked);
    button.Child("passed")->SetActive(state == StoryMapUnlockState::Passed);
    button.Get<Button>()->onClick.Listen(*this, [this, isLocked, map = lesson.id] {
        if (isLocked) return HintView::ShowHint(GetScope(), "请先完成前面的课程");
        Close();
        GetScope().Need<LessonRoads>().GoToLesson(map);
    });
}
