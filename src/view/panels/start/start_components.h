#pragma once

class ComponentTypes;

void RegisterStartComponents(ComponentTypes& components);
