// Light that stands on a place: rings rise in it, and it fades upwards.
#include "frame.glsl"
#include "clear-thing.glsl"
#ifdef FRAGMENT
void main() {
    vec3 n = normalize(vNormal), v = normalize(_CameraPosition - vAt);
    float nv = abs(dot(n, v)), up = clamp(vLocal.y, 0.0, 1.0);
    float rings = 0.75 + 0.25 * sin(up * 26.0 - _Time * 5.0);
    oColour = vec4(_TeamColour * (1.7 * pow(1.0 - up, 2.2) * smoothstep(0.0, 1.0, nv * nv) * (0.55 + 0.45 * (1.0 - nv)) * rings * _Strength), 0.0);
}
#endif
