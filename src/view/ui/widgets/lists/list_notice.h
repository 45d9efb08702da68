#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

// What stands in a list in place of its rows, because there are none: it still waits for them, it knows that it is
// empty, or they could not be fetched, which the player may try again.
class ListNotice : public Component {
public:
    Ref<Label> text;
    Ref<Object> spinner, picture;
    Ref<Button> retry;

    void ShowWaiting();
    void ShowEmpty(std::string_view key);
    void ShowFailure(std::function<void()> tryAgain);
    void Hide() { GetObject().SetActive(false); }

    // All of it for a list that is fetched now. Whoever fills the list hides it.
    Task<> Await(std::function<Task<bool>()> fetch);

    RECORD(ListNotice, text, spinner, picture, retry)

private:
    void Show(std::string_view key, bool waits, bool failed);
};
