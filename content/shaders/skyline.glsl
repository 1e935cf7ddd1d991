// The city around: no shadows, windows painted by position, veiled earlier than the level.
#include "frame.glsl"
#include "mesh.glsl"
#ifdef FRAGMENT
#include "air.glsl"
#pragma keywords _DEPTH_MRT_ENABLED

layout(location = 0) out vec4 oColour;
#ifdef _DEPTH_MRT_ENABLED
layout(location = 1) out float oDepth;
#endif

void main() {
    vec3 n = normalize(vNormal);
    float wall = step(abs(n.y), 0.3) * vSurface.w;
    vec2 place = vec2(abs(n.x) > 0.7 ? vAt.z : vAt.x, vAt.y) / vec2(4.8, 5.6);
    vec2 f = abs(fract(place) - 0.5), id = floor(place);
    float window = step(f.x, 0.3) * step(f.y, 0.28) * wall;
    float lamp = step(0.86, fract(dot(id, vec2(0.7549, 0.5698)) + fract(id.x * 0.37) * 0.5));
    vec3 colour = vColour * (_SkyLight * (0.55 + 0.35 * n.y) + _MainLightColour * max(dot(n, _MainLightDirection), 0.0) * 0.75);
    vec3 glass = vColour * 0.45 + sky(reflect(normalize(vAt - _CameraPosition), n)) * 0.25;
    colour = mix(colour, mix(glass, vec3(1.5, 1.05, 0.5), lamp), window * 0.5);
    colour += vColour * vSurface.z;
    oColour = vec4(mix(fog(colour, vAt, 30.0), colour, min(vSurface.z * 0.6, 0.8)), 1.0);       // clouds stay white in the haze
#ifdef _DEPTH_MRT_ENABLED
    oDepth = gl_FragCoord.z;
#endif
}
#endif
