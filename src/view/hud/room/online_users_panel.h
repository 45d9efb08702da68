#pragma once

#include <map>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// A player of the room: whether he is connected, and his score.
class OnlineUserInfoCard : public Component {
public:
    Ref<Image> PlayerIcon, PlayerNetworkStatusIcon, PlayerLostIcon;
    Ref<Label> UserNameText, UserStatusText;

    void SetPlayer(int64_t playerId) const;

    RECORD(OnlineUserInfoCard, PlayerIcon, PlayerNetworkStatusIcon, PlayerLostIcon, UserNameText, UserStatusText)
};

// All players of the room.
class OnlineUsersPanel : public Component {
public:
    Ref<Object> UserHolder;

    RECORD(OnlineUsersPanel, UserHolder)

private:
    void Started() override;
    void Updated() override;

    std::map<int64_t, Ref<OnlineUserInfoCard>> _userInfoCards;  // By player.
    int _lastLook = 0;
};
