// Soap: a clear middle, a rainbow rim, one window of light.
#include "frame.glsl"
#include "clear-thing.glsl"
#ifdef FRAGMENT
void main() {
    vec3 n = normalize(vNormal), v = normalize(_CameraPosition - vAt);
    float nv = abs(dot(n, v)), rim = pow(1.0 - nv, 2.5);
    vec3 film = 0.5 + 0.5 * cos(6.28 * (nv * 1.3 + vLocal.y * 0.6 + vec3(0.0, 0.33, 0.67)));
    vec3 colour = mix(_TeamColour, film, 0.45);
    float spot = smoothstep(0.986, 0.991, dot(n, normalize(v + _MainLightDirection * 0.8 + vec3(0.0, 1.1, 0.0))));
    oColour = vec4(colour * (0.10 + rim * 1.2) + spot * 1.6, 0.10 + rim * 0.55) * _Strength * (1.0 - _Fade);
}
#endif
