/*
 * Declares the guide's registration function, with its parameter type only forward declared.
 */
#pragma once

class ComponentTypes;

void RegisterGuideComponents(ComponentTypes& components);
