#pragma once

class Object;

// Adds the health bars of elite enemies, the search for issues, the wave banners and the numbers of critical hits. Call
// it when the match has its canvas.
void ShowAlerts(Object& root);
