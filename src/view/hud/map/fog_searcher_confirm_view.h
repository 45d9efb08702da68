#pragma once

#include <optional>

#include "engine/ui/controls/button.h"
#include "sim/match/exploration.h"
#include "view/hud/building/building_resource_item.h"
#include "view/map/fog_search_line.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Offers the player to explore what lies around a tile in the fog: a line shows the land, the view its price.
class FogSearcherConfirmView : public UIViewBase {
public:
    Ref<Object> CostItemHolder, OwnedItemHolder;
    Ref<Button> ConfirmBtn;
    Ref<Object> UnknownEventTab;  // Shown if something may be hidden there.

    void Init(Exploration::Offer offer);
    void OnConfirmBtnClick();

    // A lesson may give the player the missing ink.
    ResourceKeyPair Price() const { return {"ink", _offer.cost}; }

    bool IsNear(TileIndex tile) const;  // Whether the offered land is near the tile.

    RECORD_OF_BASE(FogSearcherConfirmView, UIViewBase, CostItemHolder, OwnedItemHolder, ConfirmBtn, UnknownEventTab)
    HANDLERS(FogSearcherConfirmView, OnConfirmBtnClick)

private:
    void OnAwake() override;
    void OnClose() override;
    void OnParentDestroy() override;
    void UpdateBtn() const;

    Exploration::Offer _offer;
    std::optional<FogSearchLine> _lineDrawer;
    Ref<BuildingResourceItem> _ownedItem;
};

namespace FogSearch {

// Handles a tap on the map. First takes back the last offer. False if the tile is not in the fog.
bool OnClick(Scope& scene, TileIndex tile);

}  // namespace FogSearch
