// Runs from 1 to -1 and back while `turns` grows by 1. Almost a cosine, but much cheaper.
float Wave(float turns) {
    float slope = abs(fract(turns) * 2.0 - 1.0);
    return slope * slope * (6.0 - 4.0 * slope) - 1.0;
}
