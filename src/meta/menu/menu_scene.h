#pragma once

class Scenes;

// Describes the scene between the matches: the player's hall, with the menu's pages in front of it.
void DescribeMenuScene(Scenes& scenes);
