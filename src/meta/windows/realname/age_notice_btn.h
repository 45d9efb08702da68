#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Opens the game's age rating. Only shown if the identity check is on.
class AgeNoticeBtn : public Component {
public:
    Ref<Object> button;

    void ShowTipsView();

    RECORD(AgeNoticeBtn, button)
    HANDLERS(AgeNoticeBtn, ShowTipsView)

private:
    void Updated() override;
};
