#pragma once

class Object;

// Shows the match's large enemies in its scene, whose scope then has LargeEnemies.
void ShowLargeEnemies(Object& root);
