#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/panels/boss/tab_boss_event_item.h"
#include "view/ui/framework/screens/panel_base.h"

class WaveChoices;
struct EnemyGenerateConfig;

// Before some waves, the boss makes offers. The player can accept one of them.
class BossEventPanel : public PanelBase {
public:
    Ref<Object> content;
    Ref<Button> btnConfirm;
    Ref<Label> talkingText, textTitle;
    Ref<Image> bossImage;

    void Init(const EnemyGenerateConfig& wave);

    RECORD_OF_BASE(BossEventPanel, PanelBase, content, btnConfirm, talkingText, textTitle, bossImage)

private:
    void OnAwake() override;
    void AddOffer(int eventId);
    void Select(int index);
    void Confirm();
    void ShowAttackSize() const;
    void Speak(std::string_view text);

    const WaveChoices& Choices() const;

    const EnemyGenerateConfig* _enemyGenerateConfig = nullptr;
    std::vector<Ref<TabBossEventItem>> _tabBossEventUIItems;
    int selectingTab = -1;
    Tween _falling;  // Hides the boss's speech bubble after a while.
};
