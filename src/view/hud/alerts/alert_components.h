#pragma once

class Object;

// Makes the match scene show wave banners, critical hits, enemies' health and the town's issues.
void ShowAlerts(Object& root);
