#pragma once

#include <map>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

class OnlineUserInfoCard : public Component {
public:
    Ref<Image> PlayerIcon, PlayerNetworkStatusIcon, PlayerLostIcon;
    Ref<Label> UserNameText, UserStatusText;

    void SetPlayer(int64_t playerId) const;

    RECORD(OnlineUserInfoCard, PlayerIcon, PlayerNetworkStatusIcon, PlayerLostIcon, UserNameText, UserStatusText)
};

// All players of the room. The panel is closed if its scale is 0.
class OnlineUsersPanel : public Component {
    enum class Presence { There, Away, Left };  // Left: for good.

public:
    Ref<Object> UserHolder;
    Ref<Object> news;  // May be null.

    RECORD(OnlineUsersPanel, UserHolder, news)

private:
    void Started() override;
    void Updated() override;
    bool HasAnyGoneOrCome();
    void TellWhoComesAndGoes();

    std::map<int64_t, Ref<OnlineUserInfoCard>> _userInfoCards;  // By player.
    std::map<int64_t, bool> _isThere;                           // By player; no entry until he was connected once.
    std::map<int64_t, Presence> _presence;                      // By player: the last known state.
    int _lastLook = 0;
};
