#pragma once

class Scenes;

// Describes the scene between the matches.
void DescribeMenuScene(Scenes& scenes);
