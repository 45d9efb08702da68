/*
 * Declares the view with all details of one card, spread over tabs. Init must come before the
 * refreshes, since they work on the card that it stores.
 */
#pragma once

#include "engine/ui/core/image.h"
#include "meta/screens/cards/upgradable_card_view.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

struct ItemConfig;

class PresetCardDetailView : public UpgradableCardView {
public:
    Ref<Object> UICamHolder;
    Ref<Object> TagHolder, TagContentHolder;  // The buttons and their pages, in the same order.
    Ref<Image> ImageIcon;
    Ref<Label> TextName, TextRarity, TextExp, TextTag, TextDesc;
    Ref<Object> ItemHolder, BuffHolder;

    void Init(const UserCardItemData& card);
    // Also selects the first tab and shows the model again, which RefreshInfo doesn't do.
    void RefreshAll();

    RECORD_OF_BASE(PresetCardDetailView, UpgradableCardView, UICamHolder, TagHolder, TagContentHolder, ImageIcon,
                   TextName, TextRarity, TextExp, TextTag, TextDesc, ItemHolder, BuffHolder)

private:
    void OnAwake() override;
    void OnTagChanged(int index) const;

    void RefreshInfo();
    void ShowHeader(const ItemConfig& item);
    void ShowExp();
    std::string TagOf(const ItemConfig& item) const;

    DockerButtonGroup _group;
    // Null until the first RefreshAll, then kept for the later ones.
    Ref<UICamaraControllerRenderTexture> _uiCamCtrl;
};
