/*
 * Switches a notice between waiting, empty and failed, each of which is a text key and two flags
 * for Show. Await shows the waiting state, runs a fetch and, after a failure, offers a button that
 * starts the same cycle again.
 */
#include "view/ui/widgets/lists/list_notice.h"

#include "view/ui/framework/animation/ui_animator.h"

void ListNotice::ShowWaiting() { Show("list_waiting", true, false); }
void ListNotice::ShowEmpty(std::string_view key) { Show(key, false, false); }

void ListNotice::ShowFailure(std::function<void()> tryAgain) {
    retry->onClick.Listen(*this, std::move(tryAgain));
    Show("list_failed", false, true);
}

Task<> ListNotice::Await(std::function<Task<bool>()> fetch) {
    ShowWaiting();
    const bool isFetched = co_await fetch();
    const bool isHidden = !GetObject().IsActiveItself();  // Another fetch may have filled the list meanwhile.
    // The button's handler holds its own copy of `fetch`, because it runs after this coroutine has
    // ended.
    if (!isFetched && !isHidden) ShowFailure([this, fetch] { Await(fetch); });
}

void ListNotice::Show(std::string_view key, bool waits, bool failed) {
    GetObject().SetActive(true);
    text->SetKey(key);
    spinner->SetActive(waits);
    spinner->Get<UIAnimator>()->SetFlag("Turn", waits);
    picture->SetActive(!waits && !failed);
    retry->GetObject().SetActive(failed);
}
