/*
 * Declares the call that registers the dialog panels and their animations.
 */
#pragma once

class ComponentTypes;
class Handlers;

void RegisterDialogComponents(ComponentTypes& components, Handlers& handlers);
