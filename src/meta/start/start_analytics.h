#pragma once

class Scope;

// Tells the analytics about the app and the device.
void DescribeDevice(Scope& app);
// Tells the analytics about the signed-in player.
void DescribePlayer(Scope& app);
