#pragma once

class ComponentTypes;
class Handlers;

void RegisterStatusComponents(ComponentTypes& components, Handlers& handlers);
