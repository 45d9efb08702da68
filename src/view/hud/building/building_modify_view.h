#pragma once

#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"
#include "view/hud/building/building_operation_context.h"
#include "view/hud/building/ui_building_operation_resource.h"
#include "view/ui/framework/screens/panel_base.h"

// Asks the player to confirm an upgrade, a removal or a repair of buildings.
class BuildingModifyView : public PanelBase {
public:
    Ref<Label> titleText, confirmDesc;
    Ref<Label> furtherProfit;  // What is gained in storage room, health and sight.
    Ref<UIBuildingOperationResource> costResource, obtainResource, modifyResource;
    Ref<Button> confirmBtn;
    float updateInterval = 0.2f;  // Unscaled seconds.

    void Init(const BuildingOperationContext& context, std::vector<TileIndex> buildings);
    void Confirm();

    RECORD_OF_BASE(BuildingModifyView, PanelBase, titleText, confirmDesc, furtherProfit, costResource, obtainResource,
                   modifyResource, confirmBtn, updateInterval)
    HANDLERS(BuildingModifyView, Confirm)

private:
    void OnAwake() override;
    void DestroySelf() override;
    void Updated() override;

    void AnswerTap(Vector2 pixel) const;
    void DropLostBuildings();
    void RefreshUI();
    void ShowProfit() const;
    std::string TextOf(std::string_view part, const std::vector<std::string>& arguments = {}) const;
    void SetBuildingDiscolor(bool tinted) const;

    const BuildingOperationContext* _context = nullptr;
    std::vector<TileIndex> _operatorBuildings;
    Beat _updates;
};

// Each function asks the player to confirm an operation on one building, or on several connected ones.
namespace BuildingOperations {

void AskUpgrade(Scope& scene, TileIndex building);
void AskUpgradeAll(Scope& scene, TileIndex building);
void AskRemove(Scope& scene, TileIndex building);
void AskRemoveAll(Scope& scene, TileIndex building);
void AskRepair(Scope& scene, TileIndex building);
void AskRepairAll(Scope& scene, TileIndex building);

}  // namespace BuildingOperations
