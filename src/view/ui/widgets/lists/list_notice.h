#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

// Tells the player why a list has no rows: they are still being fetched, there are none, or the fetch has failed and he
// can try again.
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
