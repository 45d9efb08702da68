#pragma once

#include <optional>

#include "engine/ui/controls/button.h"
#include "sim/match/exploration.h"
#include "view/hud/building/building_resource_item.h"
#include "view/map/fog_search_line.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Offers to explore the land around a tile in the fog. A line on the map shows which land.
class FogSearcherConfirmView : public UIViewBase {
public:
    Ref<Object> CostItemHolder, OwnedItemHolder;
    Ref<Button> ConfirmBtn;
    Ref<Object> UnknownEventTab;  // On a free map, shown if the land may hide an event.

    void Init(Exploration::Offer offer);
    void OnConfirmBtnClick();

    // Public because a lesson may give the player this ink.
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

// Handles a tap on the map: takes back the last offer, and makes a new one if the tile is in the fog. False if the tap
// is for something else.
bool OnClick(Scope& scene, TileIndex tile);

}  // namespace FogSearch
