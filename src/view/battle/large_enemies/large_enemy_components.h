#pragma once

class Object;

// Adds the match's large enemies to the scene, whose scope then has LargeEnemies.
void ShowLargeEnemies(Object& root);
