// For the vertex stage of plants that bend under feet.
uniform vec4 _TreadBuffer[32];  // Positions of feet.
uniform int _TreadCount;

vec3 TroddenDown(vec3 place, float height) {
    for (int i = 0; i < _TreadCount; ++i) {
        vec2 away = place.xz - _TreadBuffer[i].xz;
        float push = max(0.0, 1.0 - 5.0 * dot(away, away));
        place += vec3(away.x, -0.8, away.y) * push * height;
    }
    return place;
}
