#pragma once

class ComponentTypes;
class Object;

// Lets templates name the components of this folder.
void RegisterLargeEnemyComponents(ComponentTypes& components);

// Shows the match's large enemies in its scene, whose scope then has LargeEnemies.
void ShowLargeEnemies(Object& root);
