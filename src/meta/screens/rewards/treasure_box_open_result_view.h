#pragma once

#include "engine/ui/core/image.h"
#include "meta/screens/rewards/treasure_box_open_result_view_animation.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

// An icon in a row of icons, one for each upgrade of a treasure box.
class BoxUpgradeNode : public Component {
public:
    Ref<Object> IconNormal, IconFocus, IconPassed;

    void SetNormal() { Show(IconNormal); }
    void SetFocus() { Show(IconFocus); }
    void SetPassed() { Show(IconPassed); }

    RECORD(BoxUpgradeNode, IconNormal, IconFocus, IconPassed)

private:
    void Show(const Ref<Object>& icon) const {
        for (const Ref<Object>& one : {IconNormal, IconFocus, IconPassed}) one->SetActive(one == icon);
    }
};

// Shows the rewards of a treasure box one by one, then the list of all.
class TreasureBoxOpenResultView : public EUIBaseView {
public:
    Ref<Object> UICamHolder, list, ContentHolder, UpgradeNodeRoot, UpgradeNodeHolder;
    Ref<Label> TitleText, ClickText, boxName;
    std::vector<Ref<Image>> shine;  // The light behind the box, in the colour of its quality.
    float DelayTime = 1;            // Seconds from the tap that opens the box to the first reward.

    void Init(OpenedTreasureBox box, bool showsListOnly);
    void OnClickContinue();

    RECORD_OF_BASE(TreasureBoxOpenResultView, EUIBaseView, UICamHolder, list, ContentHolder, UpgradeNodeRoot,
                   UpgradeNodeHolder, TitleText, ClickText, boxName, shine, DelayTime)
    HANDLERS(TreasureBoxOpenResultView, OnClickContinue)

private:
    enum class Step { Upgrades, Closed, Flights, List };

    void OnStart() override;

    void SetPanelQuality(int quality, bool changed);
    void ShowQualityUpgrade();
    void WaitForOpening();
    void Open();
    void ShowSingleRewardItem();
    void ShowRewardList();
    void PlaySound(const char* key) const;

    OpenedTreasureBox _box;
    Step _step = Step::Upgrades;
    size_t _next = 0;  // The index of the next upgrade or reward.
    int _quality = 0;
    bool _wasInterrupted = false;
    Ref<UICamaraControllerRenderTexture> _preview;
};
