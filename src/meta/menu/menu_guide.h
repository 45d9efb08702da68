#pragma once

#include <memory>
#include <vector>

#include "engine/object/component.h"
#include "meta/menu/menu_guide_course.h"
#include "view/guide/menu_guide_finger_view.h"

// Leads a new player through the menu: a finger points at one control after the other. The next one follows from what
// the account has reached and from the screen in front, so the guide goes on wherever the player went meanwhile. It
// keeps him from nothing. What there is to show stands in menu_guide_course.cpp.
class MenuGuide : public Component {
public:
    void CheckMenuGuideSteps();

    RECORD(MenuGuide)

private:
    // What the finger points at.
    struct Aim {
        Ref<Object> target;
        Ref<EUIBaseView> front;
        bool isDark = false;  // Around it.

        bool operator==(const Aim&) const = default;
    };

    void Updated() override { CheckMenuGuideSteps(); }
    void Destroyed() override { OnRemoveGuideFinger(); }

    const GuidePointer* FindPointer(const GuideMoment& moment);
    void AddGuideFingerViewWithSpotLightTo(Object& target, bool spotlight);
    void OnRemoveGuideFinger();

    std::vector<GuideGoal> _course = MenuGuideCourse();  // What is left of it.
    const GuidePointer* _pointer = nullptr;
    bool _hasFound = false;  // Something for it to point at.
    Aim _aim;
    bool _goesOwnWay = false;           // The player, who has pressed something else.
    std::unique_ptr<Owner> _listening;  // To the target, as long as the finger is there.
    Ref<MenuGuideFingerView> _guideFingerView;
};
