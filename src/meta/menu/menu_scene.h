#pragma once

class Scenes;

void DescribeMenuScene(Scenes& scenes);
