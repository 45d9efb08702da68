#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct BuildingConfig;

// Not used by the game yet. A button that places a recent building again.
class RecentBuildingUnit : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> LevelText;
    Ref<Object> LackingTransform;  // Shown while the building is not available.

    void SetBuildingConfig(const BuildingConfig& config);
    void UpdateInfo() { LackingTransform->SetActive(!CanBuild(false)); }
    bool CanBuild(bool showReason) const;

    RECORD(RecentBuildingUnit, IconImage, LevelText, LackingTransform)

private:
    void Created() override;
    void OnClickBuilding();

    const BuildingConfig* _config = nullptr;
};
