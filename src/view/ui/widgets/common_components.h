#pragma once

class ComponentTypes;
class Handlers;

// Dialogs, hints, items and tabs.
void RegisterCommonComponents(ComponentTypes& components, Handlers& handlers);
