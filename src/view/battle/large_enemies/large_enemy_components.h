#pragma once

class Object;

// Adds LargeEnemies and BossEntrance to the scene.
void ShowLargeEnemies(Object& root);
