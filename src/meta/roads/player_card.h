#pragma once

#include <optional>

#include "engine/task/task.h"
#include "engine/ui/text/label.h"
#include "online/backend/profile_messages.h"
#include "online/backend/room_messages.h"
#include "online/loading/loading_manager.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/players/user_head.h"

// A player of a room, with his hero. While his match is loaded, it also shows his progress.
class PlayerCard : public Component {
public:
    Ref<Label> PlayerDivisionText, PlayerNameText, PlayerLevelText, ProgressText;
    Ref<Image> PlayerDivisionIcon, HeroIcon;
    Ref<::UserHead> UserHead;
    Ref<Object> ProgressHolder;
    Ref<ProgressBar> ProgressItem;

    // The first overload fetches the member's profile from the server.
    Task<> SetPlayerInfo(PlayerInfo member);
    void SetPlayerInfo(const LoadingManager::RoomPlayerInfo& player);

    void SetLoadingProgress(int percent);

    RECORD(PlayerCard, PlayerDivisionText, PlayerNameText, PlayerLevelText, ProgressText, PlayerDivisionIcon, HeroIcon,
           UserHead, ProgressHolder, ProgressItem)

private:
    void Created() override;

    void Show(int division, int level, const UserInfo& user);
    void ShowHero(int heroId);

    std::optional<UserInfoOverall> _currentUserInfo;
    bool _isFetching = false;
};
