#pragma once

#include "engine/base/owner.h"

class Building;
class Scope;
struct BuildingDao;

class SelectedBuilding : public Owner {
public:
    static constexpr float ButtonsOverRoof = 1.7f;  // The height of their middle, in units of the world.

    explicit SelectedBuilding(Scope& scene);

    // Shows the single button of a ruin.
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
