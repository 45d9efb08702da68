#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/roads/loading_context.h"
#include "meta/roads/player_card.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/remote_server.h"

class Scenes;

// Prepares the match of a room, and shows each member's progress.
class LoadingSceneMatched : public Component {
public:
    Ref<Object> LoadingCardsHolderTop, LoadingCardsHolderBottom;
    Ref<Label> noticeText;
    Ref<Button> leaveBtn;
    float MinLoadingTime = 3;  // Seconds.

    void OnLeaveBtnClicked();

    RECORD(LoadingSceneMatched, LoadingCardsHolderTop, LoadingCardsHolderBottom, noticeText, leaveBtn, MinLoadingTime)
    HANDLERS(LoadingSceneMatched, OnLeaveBtnClicked)

private:
    void Started() override;
    void Updated() override;

    // In percent; 100 only when loading is finished.
    static int ProgressToReport(float loadingPercentage, bool isFinished);

    Task<> Load();
    Task<> ReportLoading();
    void ShowProgress(int64_t playerId, int percent);
    void ShowNotice(const std::vector<RemoteServer::Progress>& members) const;
    void GiveUp(const char* reason);
    double Now() const;

    PreparedMatch _match;
    std::shared_ptr<RemoteServer> _room;
    std::optional<LoadingContext> _loadingContext;
    double _startLoadingTime = 0;
    Beat _reports;
    bool _showLoadingFinished = false, _isLeaving = false;
    bool _isReturn = false;                             // The player comes back to the match, which may be running.
    std::map<int64_t, Ref<PlayerCard>> _playerCardDic;  // By player.
};

void DescribeLoadingSceneMatched(Scenes& scenes);
