#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

struct StoryMapConfig;

// The maps of the story on which something is taught. Each opens when the ones before it are passed; a player without
// an account may try them all.
class LessonsPage : public EUIBasePanel {
public:
    Ref<Object> lessonHolder;

    RECORD_OF_BASE(LessonsPage, EUIBasePanel, lessonHolder)

private:
    void OnAwake() override;
    void AddLesson(const StoryMapConfig& lesson);
};
