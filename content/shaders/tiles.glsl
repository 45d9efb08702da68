// The colours of the land, tile by tile, of a season or between the two.
uniform sampler2D _MapTextureFrom, _MapTextureTo;
uniform float _Season;

vec3 TileColor(vec3 place) {
    vec2 at = (place.xz + 0.5) / vec2(textureSize(_MapTextureFrom, 0));
    return mix(textureLod(_MapTextureFrom, at, 0.0).rgb, textureLod(_MapTextureTo, at, 0.0).rgb, _Season);
}
