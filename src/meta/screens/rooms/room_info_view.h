#pragma once

#include <map>

#include "meta/roads/player_card.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"

class RoomInfoView : public EUIBaseView {
public:
    Ref<Object> Holder, freeSeats;
    Ref<Button> StartGameBtn, ExitRoomBtn, ChangeHeroBtn;
    Ref<Label> RoomIdText, adviceText;
    Ref<::DifficultySelectionComponent> DifficultySelectionComponent;

    void Show(const RoomInfo& room);

    void CloseAndStay();  // Closes only the view. The player stays in the room.

    RECORD_OF_BASE(RoomInfoView, EUIBaseView, Holder, freeSeats, StartGameBtn, ExitRoomBtn, ChangeHeroBtn, RoomIdText,
                   adviceText, DifficultySelectionComponent)
    HANDLERS(RoomInfoView, CloseAndStay)

private:
    void OnAwake() override;
    void OnStart() override;
    void Refresh();
    void ShowMembers(const std::vector<PlayerInfo>& members);

    std::map<int64_t, Ref<PlayerCard>> _playerCardsByPlayerId;
};
