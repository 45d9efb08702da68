#pragma once

#include <memory>
#include <vector>

#include "engine/object/component.h"
#include "meta/menu/menu_guide_course.h"
#include "view/guide/menu_guide_finger_view.h"

// Leads a new player through the menu: a finger points at one control after the other.
class MenuGuide : public Component {
public:
    void CheckMenuGuideSteps();

    RECORD(MenuGuide)

private:
    struct Aim {
        Ref<Object> target;
        Ref<EUIBaseView> front;
        bool isDark = false;  // The rest of the screen is dark.

        bool operator==(const Aim&) const = default;
    };

    void Updated() override { CheckMenuGuideSteps(); }
    void Destroyed() override { OnRemoveGuideFinger(); }

    const GuidePointer* FindPointer(const GuideMoment& moment);
    void AddGuideFingerViewWithSpotLightTo(Object& target, bool spotlight);
    void OnRemoveGuideFinger();

    std::vector<GuideGoal> _course = MenuGuideCourse();  // The goals that are left.
    const GuidePointer* _pointer = nullptr;
    bool _hasFound = false;  // The control of `_pointer` was found.
    Aim _aim;
    bool _goesOwnWay = false;           // The player has pressed outside a spotlight, which ends all spotlights.
    std::unique_ptr<Owner> _listening;  // Listens for taps and presses as long as the finger is there.
    Ref<MenuGuideFingerView> _guideFingerView;
};
