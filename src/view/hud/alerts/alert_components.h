#pragma once

class Object;

// What warns the player in a match, once its canvas is there.
void ShowAlerts(Object& root);
