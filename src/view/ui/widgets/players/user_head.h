#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "online/backend/profile_messages.h"

// A player's portrait. A tap shows his profile, once his id is known.
class UserHead : public Component {
public:
    Ref<Image> Icon;

    void Init(const UserInfo& userInfo);

    RECORD(UserHead, Icon)

protected:
    void Created() override;

private:
    int64_t _playerId = 0;
};

// The portrait of the signed-in player.
class PlayerHead : public UserHead {
public:
    RECORD_OF_BASE(PlayerHead, UserHead)

private:
    void Created() override;
    void UpdateHeadIcon();
};
