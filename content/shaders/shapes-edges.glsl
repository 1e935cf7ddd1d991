// Marks pixels whose brightness differs from that of the one to their left (red) or below them (green).
#include "full-screen.glsl"
#ifdef FRAGMENT
#pragma keywords _SMAA_PRESET_LOW
uniform sampler2D _MainTex;
uniform float _Exposure;
layout(location = 0) out vec4 oColour;

#ifdef _SMAA_PRESET_LOW
const float Threshold = 0.12;
#else
const float Threshold = 0.07;
#endif

// As the eye will see it: the picture is not developed yet.
float lightAt(ivec2 at) {
    vec3 c = texelFetch(_MainTex, clamp(at, ivec2(0), textureSize(_MainTex, 0) - 1), 0).rgb * _Exposure;
    return sqrt(dot(c / (c + 1.0), vec3(0.3, 0.59, 0.11)));
}

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    float here = lightAt(at), left = lightAt(at - ivec2(1, 0)), below = lightAt(at - ivec2(0, 1));
    vec2 change = abs(here - vec2(left, below));
    oColour = vec4(0.0);
    if (max(change.x, change.y) < Threshold) return;

    // Beside a much stronger edge nobody sees a weak one.
    vec2 beyond = abs(here - vec2(lightAt(at + ivec2(1, 0)), lightAt(at + ivec2(0, 1))));
    vec2 before = abs(vec2(left, below) - vec2(lightAt(at - ivec2(2, 0)), lightAt(at - ivec2(0, 2))));
    vec2 strongest = max(max(beyond, before), change);
    oColour.rg = step(vec2(Threshold), change) * step(vec2(max(strongest.x, strongest.y)), change * 2.0);
}
#endif
