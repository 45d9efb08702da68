#pragma once

class ComponentTypes;
class Handlers;

void RegisterSettingsPanels(ComponentTypes& components, Handlers& handlers);
