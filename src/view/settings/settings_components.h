#pragma once

class ComponentTypes;

void RegisterSettingsComponents(ComponentTypes& components);
