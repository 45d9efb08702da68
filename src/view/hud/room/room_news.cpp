/*
 * Turns three events of the scene's bus into feedback for the player. A refused request becomes a
 * hint, a new pairing becomes a warning alert, and a signal becomes an icon in the scene, a sound
 * and a hint view. The constructor subscribes with this object as the owner of the listeners, and
 * the icons are kept in a list that limits how many there are at once.
 */
#include "view/hud/room/room_news.h"

#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "sim/match/resource_exchange.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/room_signals.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/hud/room/room_signal_views.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/followers/scene_icon_system.h"
#include "view/ui/widgets/hints/hint_view.h"

RoomNews::RoomNews(Scope& scene) : _scene(scene) {
    auto& events = scene.Need<EventBus>();
    events.Listen<SEND_ROOM_SIGNAL>(*this, [this](const SendRoomSignalArg& signal) {
        // The event names a tile by its index, while the icon needs a position.
        ShowSignal(signal.SignalId, signal.PlayerId, MapAlgorithms::GetTilePositionByTileIndex(signal.Index));
    });
    events.Listen<ON_RESOURCE_REQUEST_REFUSED>(*this, [&scene](const RefusedRequestArg& refusal) {
        const std::string name = ColoredNameOfPlayer(scene.Need<MatchView>().Read<MatchSetup>(), refusal.playerId);
        HintView::ShowHint(scene, "玩家{0}拒绝了您的索要请求", {name});
    });
    events.Listen<ON_NEW_OPPONENT>(*this, [&scene](const NewOpponentArg& pairing) {
        const auto& texts = scene.Need<Localization>();
        const std::string name = ColoredNameOfPlayer(scene.Need<MatchView>().Read<MatchSetup>(), pairing.opponentId);
        // A negative id stands for no opponent, and the text then leaves the name out.
        scene.Need<EventBus>().Ask<SHOW_WARNING_ALERT>({pairing.opponentId < 0
                                                            ? texts.GetLocalizedStr("battle_no_opponent")
                                                            : texts.GetLocalizedStr("battle_new_opponent", {name})});
    });
}

// Shows a mark on the land, and a hint that names the sender.
void RoomNews::ShowSignal(int signalId, int64_t playerId, Vector3 place) {
    // References that became empty are dropped first. Otherwise they would count towards the
    // limit, and after ten signals no more would be shown.
    std::erase_if(_signals, [](const Ref<SignalIcon>& signal) { return !signal; });
    // Leaves before the sound and the hint too, so an ignored signal has no effect at all.
    if (_signals.size() >= MostSignals) return;
    _signals.push_back(_scene.Get<SceneIconSystem>().Show<SignalIcon>("signal_icon", place, {}).view);
    _signals.back()->Init(signalId, playerId);
    _scene.Need<AudioManager>().Play("dub_signal_" + std::to_string(signalId));
    auto& views = _scene.Need<UIViewSystem>();
    // Shows the hint in front of all open panels, even while the player builds.
    views.ShowUIView<SignalHint>("signal_hint", true, views.GetObject())->Init(signalId, playerId);
}
