#pragma once

class ComponentTypes;
class Handlers;

void RegisterBossComponents(ComponentTypes& components, Handlers& handlers);
