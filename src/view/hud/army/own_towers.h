#pragma once

#include <vector>

class MatchView;
struct BuildingDao;
struct DefenceTowerDao;

// The local player's towers of a kind that stand in the town, without those of his allies.
std::vector<const BuildingDao*> OwnTowers(const MatchView& match, const DefenceTowerDao& kind);

// What they have left of their health together, from 0 to 1. It is 1 when there are none.
float HealthOf(const std::vector<const BuildingDao*>& towers);
