#pragma once

#include <map>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/input_field.h"
#include "engine/ui/text/label.h"
#include "meta/roads/player_card.h"
#include "view/ui/framework/screens/eui_base_view.h"

class RoomLobby;

// Opens a room, joins one by its number or looks for opponents, and then shows the room or the wait.
class RoomsPage : public EUIBasePanel {
public:
    Ref<Object> ways, place, membersHolder;
    Ref<Label> stateText, adviceText;
    Ref<InputField> roomNumber;
    Ref<Button> startButton;

    void OnClickOpenRoom();
    void OnClickJoinRoom();
    void OnClickMatch();
    void OnClickStartRoom();
    void OnClickLeaveRoom();

    RECORD_OF_BASE(RoomsPage, EUIBasePanel, ways, place, membersHolder, stateText, adviceText, roomNumber, startButton)
    HANDLERS(RoomsPage, OnClickJoinRoom, OnClickLeaveRoom, OnClickMatch, OnClickOpenRoom, OnClickStartRoom)

private:
    void OnAwake() override;

    void Refresh();
    void ShowMembers(const std::vector<PlayerInfo>& members);

    double _matchingSince = 0;
    std::map<int64_t, Ref<PlayerCard>> _playerCards;
};
