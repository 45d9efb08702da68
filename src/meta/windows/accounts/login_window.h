#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Holds the open account windows, and two buttons in the corner that open two of them. Touches pass through to the
// scene, whose own windows hide the corner.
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
