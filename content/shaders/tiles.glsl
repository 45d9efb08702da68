// The colour of each tile, blended between two seasons.
uniform sampler2D _MapTextureFrom, _MapTextureTo;
uniform float _Season;

vec3 TileColor(vec3 place) {
    vec2 at = (place.xz + 0.5) / vec2(textureSize(_MapTextureFrom, 0));
    return mix(textureLod(_MapTextureFrom, at, 0.0).rgb, textureLod(_MapTextureTo, at, 0.0).rgb, _Season);
}
