#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

class Scenes;

// What the player sees until he is signed in. If that takes long, he can go to the menu without an account.
class StartPage : public Component {
public:
    Ref<Object> skipButton;

    void OnClickSkipSignIn();

    RECORD(StartPage, skipButton)
    HANDLERS(StartPage, OnClickSkipSignIn)

private:
    void Started() override;
};

void DescribeStartScene(Scenes& scenes);
