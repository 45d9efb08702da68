#pragma once

class Object;

// Adds the interface of a match to the scene of `root`. It is made from the template "OverLayCanvas".
void AddOverlayCanvas(Object& root);
