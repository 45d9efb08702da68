#pragma once

#include "engine/event/event_bus.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

enum class MutexUIType { BuildingIssueIcon = 1, EnemyHintsView = 2 };

struct MutexUITypeArg {
    MutexUIType mutexType = MutexUIType::BuildingIssueIcon;
};
struct MUTEX_HIDE_UI : EventWith<MutexUITypeArg> {};
struct MUTEX_SHOW_UI : EventWith<MutexUITypeArg> {};

// Fades its group of the HUD out while any screen hides groups of that type.
class UIMutexHideHandler : public Component {
public:
    MutexUIType UIType = MutexUIType::BuildingIssueIcon;
    float fadeTime = 0.15f;

    // A group stays hidden until MutexShowUI has been called as often as MutexHideUI.
    static void MutexHideUI(Scope& scene, MutexUIType type);
    static void MutexShowUI(Scope& scene, MutexUIType type);

    RECORD(UIMutexHideHandler, UIType, fadeTime)

private:
    void Created() override;
    void Fade(bool shown) const;

    int _hideCount = 0;
};
