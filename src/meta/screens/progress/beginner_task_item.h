#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/backend/progress_messages.h"
#include "view/ui/widgets/basic/progress_bar.h"

// A task of the day. Claimed tasks come last, with a tick.
class BeginnerTaskItem : public Component {
public:
    Ref<Button> _taskButton, _emptyButton;
    Ref<Label> _taskText, _doneText, _progressText, _coinText;
    Ref<ProgressBar> _progressBar;
    Ref<Object> _canCompleteTab;

    // `index` is the place among the day's tasks, unclaimed ones first.
    void Init(int index);

    void OnClickTask();
    void OnClickEmpty();

    RECORD(BeginnerTaskItem, _taskButton, _emptyButton, _taskText, _doneText, _progressText, _coinText, _progressBar,
           _canCompleteTab)
    HANDLERS(BeginnerTaskItem, OnClickTask, OnClickEmpty)

private:
    void Started() override;
    void ShowClaimed(const UserBeginnerTask& tasks, int index);

    int _index = 0;
    bool _isFinished = false;
};
