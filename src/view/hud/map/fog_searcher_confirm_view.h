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

    // The ink that the search costs, as a negative count.
    ResourceKeyPair Price() const { return {"ink", _offer.cost}; }

    bool IsNear(TileIndex tile) const;  // Whether the offered land is near the tile.

    RECORD_OF_BASE(FogSearcherConfirmView, UIViewBase, CostItemHolder, OwnedItemHolder, ConfirmBtn, UnknownEventTab)
    HANDLERS(FogSearcherConfirmView, OnConfirmBtnClick)

private:
    void OnClose() override;
    void OnParentDestroy() override;
    void UpdateBtn() const;

    Exploration::Offer _offer;
    std::optional<FogSearchLine> _lineDrawer;
    Ref<BuildingResourceItem> _ownedItem;
};

namespace FogSearch {

// During the match, offers to explore the tapped tile or tells why not. Returns false if it is not in the fog.
bool OnClick(Scope& scene, TileIndex tile);

}  // namespace FogSearch
