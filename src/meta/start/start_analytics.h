#pragma once

class Scope;

// What the analytics hear at every start: of the app and its device, and of the signed-in player.
void DescribeDevice(Scope& app);
void DescribePlayer(Scope& app);
