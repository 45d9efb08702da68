// For the vertex stage of what is trodden down.
uniform vec4 _TreadBuffer[32];  // Where people stand,
uniform int _TreadCount;        // and how many.

// Blades bend away from feet, the higher their corners the farther.
vec3 TroddenDown(vec3 place, float height) {
    for (int i = 0; i < _TreadCount; ++i) {
        vec2 away = place.xz - _TreadBuffer[i].xz;
        float push = max(0.0, 1.0 - 5.0 * dot(away, away));
        place += vec3(away.x, -0.8, away.y) * push * height;
    }
    return place;
}
