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

// A part of the HUD that fades out while any screen hides its UIType.
class UIMutexHideHandler : public Component {
public:
    MutexUIType UIType = MutexUIType::BuildingIssueIcon;
    float fadeTime = 0.15f;

    // MutexHideUI fades out the parts of this type. They return after as many calls of MutexShowUI.
    static void MutexHideUI(Scope& scene, MutexUIType type);
    static void MutexShowUI(Scope& scene, MutexUIType type);

    RECORD(UIMutexHideHandler, UIType, fadeTime)

private:
    void Created() override;
    void Fade(bool shown) const;

    int _hideCount = 0;
};
