#pragma once

class Object;

// Gives a match scene its interface, the template "OverLayCanvas", and lets it show the match's hints, messages and
// alerts. The scene's scope then has PanelSystem, UIViewSystem and MessageView.
void AddOverlayCanvas(Object& root);
