#pragma once

#include "engine/base/owner.h"

class Building;
class Scope;
struct BuildingDao;

// What stands over the building that the player has selected: its name, and what he can do to it.
class SelectedBuilding : public Owner {
public:
    static constexpr float ButtonsOverRoof = 1.7f;  // How high their middle lies, in units of the world.

    explicit SelectedBuilding(Scope& scene);

    // The one button of a ruin, over the building whose middle is on the tile.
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
