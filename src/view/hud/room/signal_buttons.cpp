/*
 * Lets the player drag a signal from its button to a place in the match. The icon follows the
 * pointer during the drag and returns at its end, and the drop is then offered to the small map,
 * checked for a hit, and at last sent for the tile at that point. A plain click only explains the
 * gesture. The group creates the buttons when it starts.
 */
#include "view/hud/room/signal_buttons.h"

#include "engine/template/templates.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "sim/match/room/room_signals.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/hints/hint_view.h"

void SignalButton::Init(int signalId) {
    _signalId = signalId;
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetRoomSignalIcon(signalId));
}

bool SignalButton::Takes(PointerEvent event, const PointerData&) const {
    using enum PointerEvent;
    return event == Click || event == BeginDrag || event == Drag || event == EndDrag;
}

void SignalButton::OnPointer(PointerEvent event, const PointerData& pointer) {
    using enum PointerEvent;
    if (event == Click) {
        ExplainDrag();
    } else if (event == BeginDrag || event == Drag) {
        Icon->GetObject().SetPosition({pointer.position.x, pointer.position.y, 0});
    } else if (event == EndDrag) {
        // Done before sending, so the icon is back whichever way Send ends.
        PutBack();
        Send(pointer);
    }
}

void SignalButton::ExplainDrag() const { HintView::ShowHint(GetScope(), "拖到地图上，给队友发信号"); }

void SignalButton::PutBack() const { Icon->GetRectTransform().SetAnchoredPosition({}); }

// Sends the signal if it was dropped on the land or on the small map.
void SignalButton::Send(const PointerData& pointer) const {
    // Asked first, so a drop that the small map takes is not sent a second time for the land.
    if (GetScope().Need<EventBus>().Ask<TRY_SEND_SIGNAL_ON_MINIMAP>({pointer.position, _signalId}).Done) return;
    if (pointer.hit) {
        // A drop that hit something sends nothing. Within the area of the button's parent it ends
        // silently, as if the player had changed their mind; elsewhere the hint is shown.
        if (!RectTransform::Of(*GetObject().Parent()).Contains(pointer.position)) ExplainDrag();
        return;
    }
    const Vector3 place = GetScope().Get<CameraUtil>().GetScreenWorldPosition(pointer.position, 1);
    GetScope().Need<MatchView>().Read<RoomSignals>().InputSendRoomSignal(_signalId,
                                                                         MapAlgorithms::GetTileIndexByPosition(place));
}

void SignalButtonGroup::Started() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    if (setup.mode != GameMode::Cooperation || setup.isPlayBack) return;
    for (int signal = 0; signal < RoomSignals::SignalCount; ++signal)
        GetScope().Need<Templates>().Instantiate("signal_btn", GetObject())->Get<SignalButton>()->Init(signal);
}
