#pragma once

#include "engine/base/scope.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "meta/roads/loading_context.h"
#include "online/loading/loading_manager.h"
#include "view/ui/widgets/basic/progress_bar.h"

class Scenes;

// Prepares the next match behind a progress bar and changing tips.
class LoadingScene : public Component {
public:
    Ref<CanvasGroup> LoadingCanvas, ContinueCanvas;
    Ref<Label> townText, loadingText, TipsText, WaitingText;
    Ref<ProgressBar> progressBar;
    float TipsRefreshTime = 3, MinLoadingTime = 3;  // Seconds.

    void RefreshTips();
    void OnContinueBtnClicked();

    RECORD(LoadingScene, LoadingCanvas, ContinueCanvas, townText, loadingText, TipsText, WaitingText, progressBar,
           TipsRefreshTime, MinLoadingTime)
    HANDLERS(LoadingScene, OnContinueBtnClicked, RefreshTips)

private:
    void Created() override;
    void Started() override;
    void Updated() override;

    Task<> Load();
    void GiveUp();
    void ShowTown();
    void ShowProgress();
    void ShowContinue();
    double Now() const;

    PreparedMatch _match;
    std::optional<LoadingContext> _loadingContext;
    double _startLoadingTime = 0, _lastRefreshTipTime = 0;
    int _currentTipIndex = -1;
    bool _showLoadingFinished = false;
};

void DescribeLoadingScene(Scenes& scenes);
