// Grain as on film, and dithering: noise finer than the steps between two colours of the screen hides these.
#pragma keywords _FILM_GRAIN _DITHERING
uniform vec4 _Grain_Params;             // strength, how much less in bright places, number of the frame

float noiseAt(vec2 pixel, float turn) {
    return fract(52.9829189 * fract(dot(pixel + turn * 5.588238, vec2(0.06711056, 0.00583715))));
}

vec3 addNoise(vec3 c, vec2 pixel) {
#ifdef _FILM_GRAIN
    vec2 at = pixel + _Grain_Params.z * vec2(37.0, 17.0);
    float grain = fract(sin(dot(floor(at / 1.5), vec2(12.9898, 78.233))) * 43758.5453) - 0.5;
    float light = 1.0 - sqrt(dot(clamp(c, 0.0, 1.0), vec3(0.3, 0.59, 0.11)));
    c += c * (grain * _Grain_Params.x * 0.8 * mix(1.0, light, _Grain_Params.y));
#endif
#ifdef _DITHERING
    c += (noiseAt(pixel, _Grain_Params.z) - 0.5) / 255.0;
#endif
    return c;
}
