/*
 * Shows a player's portrait and asks the menu bus for his profile on a tap. PlayerHead feeds the
 * signed-in player's data into Init, at creation and after each change of the user info.
 */
#include "view/ui/widgets/players/user_head.h"

#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/menu_events.h"

void UserHead::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        if (_playerId != 0) MenuBus(GetScope()).Ask<SHOW_PLAYER>({_playerId});
    });
}

void UserHead::Init(const UserInfo& userInfo) {
    _playerId = userInfo.PlayerId;
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(userInfo.IconIndex));
}

void PlayerHead::Created() {
    // This registers the tap, which the override would otherwise lose.
    UserHead::Created();
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>())
        events->OnUserInfoChanged.Listen(*this, [this] { UpdateHeadIcon(); });
    UpdateHeadIcon();
}

void PlayerHead::UpdateHeadIcon() {
    const auto* profile = PlayerScope(GetScope()).Find<PlayerProfile>();
    // Until the profile has a user, the portrait and the id stay as they were.
    if (profile && profile->User()) Init(*profile->User());
}
