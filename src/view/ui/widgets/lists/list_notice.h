#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

// Tells the player why a list has no rows, and lets him try again after a failure.
class ListNotice : public Component {
public:
    Ref<Label> text;
    Ref<Object> spinner, picture;
    Ref<Button> retry;

    void ShowWaiting();
    void ShowEmpty(std::string_view key);
    void ShowFailure(std::function<void()> tryAgain);
    void Hide() { GetObject().SetActive(false); }

    // Shows that the list is being fetched, or that `fetch` failed. The code that fills the list must hide the notice.
    Task<> Await(std::function<Task<bool>()> fetch);

    RECORD(ListNotice, text, spinner, picture, retry)

private:
    void Show(std::string_view key, bool waits, bool failed);
};
