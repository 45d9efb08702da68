/*
 * Declares the registration function for the text widgets.
 */
#pragma once

class ComponentTypes;

void RegisterTextWidgets(ComponentTypes& components);
