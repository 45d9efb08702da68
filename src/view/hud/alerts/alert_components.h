#pragma once

class Object;

// Shows alerts on the match's canvas.
void ShowAlerts(Object& root);
