#pragma once

class Object;

// Needs the match's canvas.
void ShowAlerts(Object& root);
