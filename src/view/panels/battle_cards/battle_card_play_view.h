#pragma once

#include "view/panels/battle_cards/battle_card.h"
#include "view/panels/battle_cards/battle_card_play_view_animation.h"

struct BattleCardReport;

// Before a wave, the player's card meets that of his opponent. A message afterwards tells what the cards have done.
class BattleCardPlayView : public Component {
public:
    Ref<BattleCard> PlayingCard;
    Ref<Label> PlayerNameText, PlayingText;
    Ref<BattleCard> OpponentCard;
    Ref<Label> OpponentNameText, OpponentText;
    Ref<Image> PlayerHead, OpponentHead;

    static void Show(Scope& scene, const BattleCardReport& report);

    void Init(const BattleCardConfig& ownCard, const BattleCardConfig& opponentCard, int64_t playerId,
              int64_t opponentId, std::string message);

    RECORD(BattleCardPlayView, PlayingCard, PlayerNameText, PlayingText, OpponentCard, OpponentNameText, OpponentText,
           PlayerHead, OpponentHead)

private:
    // One of the two cards, and what belongs to it.
    struct Side {
        BattleCard& card;
        Image& head;
        Label& text;
        const BattleCardConfig& config;
    };

    void ShowPlayer(int64_t playerId, Label& name, Image& head) const;
    Tween PlayEffect(const Side& side, const Side& other) const;
    void Close();

    Ref<BattleCardPlayViewAnimation> _uiAnim;
    std::string _message;
};

// What two battle cards have done, in words: which player's card did what to whom.
std::string DescribeReport(const Scope& scene, const BattleCardReport& report);
