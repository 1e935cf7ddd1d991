// From light to what a screen can show, with a soft shoulder that keeps colours clean.
uniform float _Exposure;

vec3 expose(vec3 light) {
    light *= _Exposure;
    return sqrt(clamp(light * (1.0 + light * 0.12) / (1.0 + light * 0.92) * 1.18, 0.0, 1.0));
}
