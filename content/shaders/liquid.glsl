// What is in a tank: it ends at a level that slops, with foam on it.
#include "frame.glsl"
#include "clear-thing.glsl"
#ifdef FRAGMENT
uniform vec4 _Tint;                        // whoever owns the tank, the liquid keeps its colour
uniform float _WobbleX, _WobbleZ, _LiquidMask, _FillAmount;
void main() {
    float ripple = sin(vLocal.x * 19.0 + vLocal.z * 23.0) * _LiquidMask * 0.25;
    float depth = _FillAmount + (vLocal.x * _WobbleX + vLocal.z * _WobbleZ) * 22.0 + ripple - vLocal.y;
    if (depth < 0.0) discard;
    vec3 n = normalize(vNormal), v = normalize(_CameraPosition - vAt);
    float lit = clamp(dot(n, _MainLightDirection) * 0.5 + 0.5, 0.0, 1.0), rim = pow(1.0 - abs(dot(n, v)), 3.0);
    vec3 colour = _Tint.rgb * (0.45 + 0.75 * lit) + rim * 0.5;
    colour = mix(colour, vec3(1.5), gl_FrontFacing ? smoothstep(0.07, 0.03, depth) * 0.8 : 0.75);
    oColour = vec4(colour, 0.94) * _Strength * (1.0 - _Fade);
}
#endif
