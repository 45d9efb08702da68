// For passes that read the scene's depth.
uniform highp sampler2D _Depth;
uniform vec3 _Lens;  // The near plane, the far plane, and the orthographic size, which is 0 with perspective.

bool HasPerspective() { return _Lens.z == 0.0; }

// Returns the pixel at a place. On the border of two pixels, rounding errors do not change the result.
ivec2 PixelAt(vec2 place) { return ivec2(place * PictureSize.xy - 0.25); }

// Returns the depth of a pixel in world units.
float DistanceAt(ivec2 pixel) {
    float depth = texelFetch(_Depth, clamp(pixel, ivec2(0), ivec2(PictureSize.xy) - 1), 0).r;
    return HasPerspective() ? _Lens.x * _Lens.y / mix(_Lens.y, _Lens.x, depth) : mix(_Lens.x, _Lens.y, depth);
}
