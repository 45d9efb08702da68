#pragma once

class Scenes;

// The place between the matches: the player's hall, and the pages before it.
void DescribeMenuScene(Scenes& scenes);
