/*
 * Declares the function that registers the previews' component types.
 */
#pragma once

class ComponentTypes;

void RegisterPreviewComponents(ComponentTypes& components);
