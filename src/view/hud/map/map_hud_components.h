#pragma once

class ComponentTypes;
class Handlers;

void RegisterMapHud(ComponentTypes& components, Handlers& handlers);
