#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Leads to the age for which the game is made, where players are asked who they are.
class AgeNoticeBtn : public Component {
public:
    Ref<Object> button;

    void ShowTipsView();

    RECORD(AgeNoticeBtn, button)
    HANDLERS(AgeNoticeBtn, ShowTipsView)

private:
    void Updated() override;
};
