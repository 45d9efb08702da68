/*
 * Fills the views through which players deal with each other: chat lines, player cards, resource
 * requests, map signals and the talk icon. Each function sets one view directly with made-up names
 * and amounts, so no other player has to be connected. Rows that normally sit in a list are given
 * a place and size first.
 */
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "view/hud/room/chat_view.h"
#include "view/hud/room/microphone_btn.h"
#include "view/hud/room/online_users_panel.h"
#include "view/hud/room/resource_exchange_panel.h"
#include "view/hud/room/resource_exchange_requests.h"
#include "view/hud/room/room_signal_views.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace {

void SayHello(Object& line) {
    // Centres the line and gives it a size of 300 by 30, since no list lays it out here.
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {300, 30});
    line.Get<ChatMessageHolder>()->Init({.Message = TextOf(line, "sample_words")});
}

void ShowFriend(Object& card) {
    card.Get<OnlineUserInfoCard>()->UserNameText->SetText("Old Tom of the Hill");
    card.Get<OnlineUserInfoCard>()->UserStatusText->SetKey("得分：{0}", {"12480"});
}

void AskForWood(Object& request) {
    // Player 7 asks for 120 wood, and the state map already holds an entry for player 3.
    request.Get<ResourceExchangeRequestNode>()->Init(
        {.PlayerId = 7, .Key = "wood", .Count = 120, .PlayerState = {{3, true}}});
}

void ShowExchangedWood(Object& line) {
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {560, 50});
    line.Get<ResourceExchangeResNode>()->Init("wood");
}

void ShowGiftedFriend(Object& button) {
    button.Get<ResourceExchangePlayerNode>()->NameText->SetText("Old Tom of the Hill");
}

void PointAtTown(Object& mark) {
    mark.Get<SignalIcon>()->Init(2, LocalPlayer);
    // This function serves both signal_icon and signal_icon_map, so it hangs the mark over the
    // town only where a follower component is present.
    if (const auto follower = mark.Get<UISceneFollower>()) follower->HangOver(MiddleOfTown(mark), {});
}

void ListenToPlayer(Object& view) { view.Get<TalkIconView>()->SetLeftTime(30); }

}  // namespace

SampleList RoomHudSamples() {
    return {
        {"chat_message_holder", SayHello},
        {"online_user_info_card", ShowFriend},
        {"resource_exchange_player_node", ShowGiftedFriend},
        {"resource_exchange_request", AskForWood},
        {"resource_exchange_res_node", ShowExchangedWood},
        {"signal_hint", [](Object& hint) { hint.Get<SignalHint>()->Init(0, LocalPlayer); }},
        {"signal_icon", PointAtTown},
        {"signal_icon_map", PointAtTown},
        {"talk_icon_view", ListenToPlayer},
    };
}
