#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

// Shown in a list that has no rows: it waits for them, it is empty, or they could not be fetched, and the player can
// try again.
class ListNotice : public Component {
public:
    Ref<Label> text;
    Ref<Object> spinner, picture;
    Ref<Button> retry;

    void ShowWaiting();
    void ShowEmpty(std::string_view key);
    void ShowFailure(std::function<void()> tryAgain);
    void Hide() { GetObject().SetActive(false); }

    // Shows that the list waits, and then a failure of `fetch`, if any. The code that fills the list must hide the
    // notice.
    Task<> Await(std::function<Task<bool>()> fetch);

    RECORD(ListNotice, text, spinner, picture, retry)

private:
    void Show(std::string_view key, bool waits, bool failed);
};
