// Included first by every shader: the view, and the vertices of the mesh.
//
// A `uniform` gets its value by its name, from the draw call, the material or the renderer's globals.
// A value that may differ between instances is an `in` of the vertex stage.
// Both can have a default: uniform float _Height = 2.0;
//
// Light is computed with squared colours; a square root converts it back. The lights in View are already squared.

layout(std140) uniform View {
    mat4 ToPicture;
    mat4 ToShadowMap;
    vec4 CameraPosition, CameraRight, CameraUp;
    vec4 ToSun, SunLight;
    vec4 SkyLight, EquatorLight, GroundLight;
    // The strength of shadows, then the size of a shadow-map pixel in world units and in UV.
    vec4 Shadows;
    vec4 FogColor, FogRange;
    vec4 PictureSize;
};

#ifdef VERTEX
in vec3 Position;
in vec3 Normal;
in vec4 VertexColor;
in vec2 Uv;
in mat4 Place;

vec3 InWorld(vec3 position) { return (Place * vec4(position, 1)).xyz; }

// Returns a normal in world coordinates. It is correct even if the instance is scaled unevenly.
vec3 DirectionInWorld(vec3 normal) {
    vec3 x = Place[0].xyz, y = Place[1].xyz, z = Place[2].xyz;
    return normalize(cross(y, z) * normal.x + cross(z, x) * normal.y + cross(x, y) * normal.z);
}
#else
out vec4 Pixel;
#endif
