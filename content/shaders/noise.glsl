// Grain as on film, and dithering: noise finer than the steps between two colours of the screen hides these.
#pragma keywords _FILM_GRAIN _DITHERING
uniform vec4 _Grain_Params;             // strength, how much less in bright places, how far the grain is moved in this frame
uniform sampler2D _Grain_Texture, _Dithering_Texture;
uniform float _Dithering_Tile;          // another one in each frame

vec3 addNoise(vec3 c, vec2 pixel) {
#ifdef _FILM_GRAIN
    float grain = texture(_Grain_Texture, (pixel * 0.7 + _Grain_Params.zw) / vec2(textureSize(_Grain_Texture, 0))).r - 0.5;
    float light = 1.0 - sqrt(dot(clamp(c, 0.0, 1.0), vec3(0.3, 0.59, 0.11)));
    c += c * (grain * _Grain_Params.x * 1.6 * mix(1.0, light, _Grain_Params.y));
#endif
#ifdef _DITHERING
    ivec2 at = ivec2(pixel) & 63;
    c += (texelFetch(_Dithering_Texture, ivec2(at.x + int(_Dithering_Tile) * 64, at.y), 0).r - 0.5) / 255.0;
#endif
    return c;
}
