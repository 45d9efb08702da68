#pragma once

#include <vector>

class MatchView;
struct BuildingDao;
struct DefenceTowerDao;

// The local player's towers of a kind, without those of allies.
std::vector<const BuildingDao*> OwnTowers(const MatchView& match, const DefenceTowerDao& kind);

// The total health of these towers, from 0 to 1. Without towers it is 1.
float HealthOf(const std::vector<const BuildingDao*>& towers);
