#pragma once

#include <string>
#include <vector>

#include "engine/base/owner.h"

class MatchView;
class Scope;
struct BuildingConfig;

// The buildings that the player can choose from: scene.Get<BuildingMenu>(). A new one is marked until he has looked at
// it.
class BuildingMenu : public Owner {
public:
    explicit BuildingMenu(Scope& scene);

    std::string category;  // The category that the player has looked at last.

    // The keys of the tabs: "all", then the categories in which the player may still build a researched building, in
    // the table's order.
    std::vector<std::string> GetCategories() const;

    // The buildings of a category that the player may build, researched or for free.
    std::vector<const BuildingConfig*> GetBuildings(std::string_view category) const;

    // Why the player cannot place such a building now; empty if he can.
    std::string WhyNot(const BuildingConfig& building) const;

    bool IsBuildingTabNew(const BuildingConfig& building) const;
    void OnClickBuildingTab(const BuildingConfig& building);

private:
    // In the table's order, grouped by category.
    std::vector<const BuildingConfig*> AllBuildings() const;
    bool IsAllowed(const BuildingConfig& building) const;
    void MarkNew(int labItem);

    Scope& _scene;
    MatchView& _match;
};
