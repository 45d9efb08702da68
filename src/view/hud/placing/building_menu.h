#pragma once

#include <string>
#include <vector>

#include "engine/base/owner.h"

class MatchView;
class Scope;
struct BuildingConfig;

// The buildings that the player can choose from: scene.Get<BuildingMenu>().
class BuildingMenu : public Owner {
public:
    explicit BuildingMenu(Scope& scene);

    // Returns the tabs' keys: "all", then each category with something researched to build.
    std::vector<std::string> GetCategories() const;

    // Returns what the player may still build in a category. Free buildings need no research.
    std::vector<const BuildingConfig*> GetBuildings(std::string_view category) const;

    // Why the player cannot place such a building now; empty if he can.
    std::string WhyNot(const BuildingConfig& building) const;

    bool IsBuildingTabNew(const BuildingConfig& building) const;
    void OnClickBuildingTab(const BuildingConfig& building);

private:
    // Sorted by category, then by id.
    std::vector<const BuildingConfig*> AllBuildings() const;
    bool IsAllowed(const BuildingConfig& building) const;
    void MarkNew(int labItem);

    Scope& _scene;
    MatchView& _match;
};
