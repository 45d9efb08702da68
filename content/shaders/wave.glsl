// Goes from -1 to 1 and back as `turns` grows by 1: nearly a sine, at a part of its price.
float Wave(float turns) {
    float slope = abs(fract(turns) * 2.0 - 1.0);
    return slope * slope * (6.0 - 4.0 * slope) - 1.0;
}
