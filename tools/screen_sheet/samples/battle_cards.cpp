#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "view/panels/battle_cards/battle_card_panel.h"
#include "view/panels/battle_cards/battle_card_play_view.h"

namespace {

const BattleCardConfig Cards[] = {
    {.type = CardType::Attack, .res_key_list = {"wood", "food"}, .res_count_list = {40, 25}, .quality = 1},
    {.type = CardType::Defense, .buff_list = {3}, .level = 1, .quality = 2},
    {.type = CardType::Puncture, .res_key_list = {"stone"}, .res_count_list = {30}, .buff_list = {5}, .level = 2},
    {.type = CardType::Survive, .buff_list = {9}, .level = 3, .quality = 3}};

void ShowBattleHand(Object& panel) {
    Darken(panel);
    constexpr int HeldCards = 10;
    const BattleCardDao playing{HeldCards, &Cards[3]};
    BattleCards::CardList hand;
    for (int card = 0; card < HeldCards; ++card) hand.push_back({card, &Cards[size_t(card) % std::size(Cards)]});
    panel.Get<BattleCardPanel>()->Show(hand, &playing);
}

void ShowCardsMeeting(Object& view) {
    auto& meeting = *view.Get<BattleCardPlayView>();
    for (const auto& [card, row] : {std::pair{meeting.PlayingCard, &Cards[0]}, {meeting.OpponentCard, &Cards[1]}})
        card->Init(*row);
    meeting.PlayerNameText->SetText("Aunt Plum");
    meeting.OpponentNameText->SetText("稻草人阿福");
    meeting.PlayingText->SetKey("被无效！");
    for (const char* gone : {"own_back", "other_back", "band", "words"}) view.FindWithin(gone)->SetActive(false);
}

}  // namespace

SampleList BattleCardSamples() {
    return {
        {"battle_card", [](Object& card) { card.Get<BattleCard>()->Init(Cards[2]); }},
        {"battle_card_panel", ShowBattleHand},
        {"battle_card_play_view", ShowCardsMeeting},
    };
}
