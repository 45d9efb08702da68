#pragma once

#include "view/panels/battle_cards/battle_card.h"
#include "view/panels/battle_cards/battle_card_play_view_animation.h"

struct BattleCardReport;

// Before a wave, the cards of the player and his opponent meet on the screen.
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
    struct Side {
        BattleCard& card;
        Image& head;
        Label& text;
        const BattleCardConfig& config;
    };

    void ShowPlayer(int64_t playerId, Label& name, Image& head) const;
    Tween PlayEffect(const Side& side, const Side& other) const;
    void Close();
    void ShowMessage();

    Ref<BattleCardPlayViewAnimation> _uiAnim;
    std::string _message;
};

// Describes what two battle cards did to the local player, and what his own card did to his opponent.
std::string DescribeReport(const Scope& scene, const BattleCardReport& report);
