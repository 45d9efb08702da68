#pragma once

class Scope;

// Report the app and its device, and the signed-in player, to the analytics at every start.
void DescribeDevice(Scope& app);
void DescribePlayer(Scope& app);
