#pragma once

class Object;

// Adds the interface of a match, the template "OverLayCanvas", to its scene, and shows the match's hints and messages.
// The scene's scope then has the canvas's parts, such as PanelSystem and UIViewSystem.
void AddOverlayCanvas(Object& root);
