// What is bright enough to glow.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform float _Threshold;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 t = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 c = 0.25 * (texture(_MainTex, vPlace + vec2(-t.x, -t.y)).rgb + texture(_MainTex, vPlace + vec2(t.x, -t.y)).rgb
        + texture(_MainTex, vPlace + vec2(-t.x, t.y)).rgb + texture(_MainTex, vPlace + t).rgb);
    float brightest = max(c.r, max(c.g, c.b));
    oColour = vec4(min(c * max(brightest - _Threshold, 0.0) / max(brightest, 0.001), vec3(6.0)), 1.0);
}
#endif
