#pragma once

#include "engine/base/owner.h"

class Building;
class Scope;
struct BuildingDao;

class SelectedBuilding : public Owner {
public:
    static constexpr float ButtonsOverRoof = 1.7f;  // From the roof to the buttons' middle, in world units.

    explicit SelectedBuilding(Scope& scene);

    // Not used by the game yet. Shows a single button over a ruin, which orders its repair.
    void ShowRebuildView(const BuildingDao& building);

private:
    void Show(const BuildingDao& record);
    void Hide(const BuildingDao& record);
    void ShowBuildingName(const Building& building, const BuildingDao& record);

    template <typename View>
    void ShowView(const char* key, const BuildingDao& record);

    Scope& _scene;
    int _buildingNameTagId = -1;
};
