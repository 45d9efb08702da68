#include "view/hud/room/mini_map_signals.h"

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "sim/match/room/room_signals.h"
#include "view/hud/room/room_signal_views.h"
#include "view/hud/room/signal_buttons.h"

void MiniMapSignals::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<SEND_ROOM_SIGNAL>(*this, [this](const SendRoomSignalArg& signal) {
        Show(signal.SignalId, signal.PlayerId, {float(signal.Index.x), float(signal.Index.y)});
    });
    events.Listen<TRY_SEND_SIGNAL_ON_MINIMAP>(*this, [this](TrySendSignalArg& drop) {
        if (!RectTransform::Of(GetObject()).Contains(drop.ScreenPosition)) return;
        const Vector2 place = map->PlaceAt(drop.ScreenPosition);
        GetScope().Need<MatchView>().Read<RoomSignals>().InputSendRoomSignal(drop.SignalId,
                                                                             {int(place.x), int(place.y)});
        drop.Done = true;
    });
}

// Shows a mark on the map's picture. Its anchors keep it in place when the picture is enlarged.
void MiniMapSignals::Show(int signalId, int64_t playerId, Vector2 place) {
    constexpr float ShownSeconds = 3;
    if (_marks.size() >= MostSignals) return;
    Object& mark = *GetScope().Need<Templates>().Instantiate("signal_icon_map", map->renderImage->GetObject());
    mark.Get<SignalIcon>()->Init(signalId, playerId);
    const Vector2 share = place / float(map->MapWidth());
    RectTransform::Of(mark).SetAnchors({share, share});
    GetScope().Need<Tweens>().After(mark, ShownSeconds, [&mark] { mark.Destroy(); }).Unscaled();
    _marks.push_back(mark);
}

void MiniMapSignals::LateUpdated() {
    std::erase_if(_marks, [](const Ref<Object>& mark) { return !mark; });
    for (const Ref<Object>& mark : _marks) mark->SetRotation({});
}
