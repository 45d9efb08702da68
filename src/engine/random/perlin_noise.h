#pragma once

// Smooth hills and valleys between 0 and 1, 0.5 at whole coordinates. The same on every device.
float PerlinNoise(float x, float y);
