#pragma once

#include "engine/motion/tween.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/panel_base.h"

struct UserBattleInfo;

// The end of a battle between players. Shows the player's rank once the backend answers.
class BattleGameOverPanel : public PanelBase {
public:
    Ref<Label> RankText;
    Ref<Button> RetryBtn, ConfirmBtn;
    Ref<Image> HeroImg;
    Ref<Object> rays;  // Hidden if the player was beaten.

    Task<> Init();
    void ShowRank(const UserBattleInfo& info);

    void Retry();
    void Confirm();

    RECORD_OF_BASE(BattleGameOverPanel, PanelBase, RankText, RetryBtn, ConfirmBtn, HeroImg, rays)

private:
    enum class Step { Reporting, Reading, Done };

    void OnAwake() override;

    void BeginWait();
    Task<> StartReport();
    Task<> CheckRank();
    void ShowLostBattle();
    void Finish();
    bool HasFallen() const;
    void ShowLeader(bool isBeaten) const;
    void ShowButtons(bool retry, bool leave) const;
    void OfferRetry() const;
    int64_t OwnId() const;

    Step _currentStep = Step::Reporting;
    Tween _wait;  // Until the player can leave without the result.
};
