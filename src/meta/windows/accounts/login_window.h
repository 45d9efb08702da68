#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Holds the open account windows, and a corner with two buttons.
class LoginWindow : public Component {
public:
    Ref<Object> CloudSaveInfoBtn, AccountInformationBtn;
    Ref<Object> corner, views;

    void Updated() override;

    void ClickInfoBtn();
    void ClickDataBtn();

    RECORD(LoginWindow, CloudSaveInfoBtn, AccountInformationBtn, corner, views)
    HANDLERS(LoginWindow, ClickInfoBtn, ClickDataBtn)
};
