// What is bright enough to glow.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _Threshold;                // from where on, where it begins softly, and the curve between
uniform float _Clamp;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 t = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 c = 0.25 * (texture(_MainTex, vPlace + vec2(-t.x, -t.y)).rgb + texture(_MainTex, vPlace + vec2(t.x, -t.y)).rgb
        + texture(_MainTex, vPlace + vec2(-t.x, t.y)).rgb + texture(_MainTex, vPlace + t).rgb);
    c = min(c, vec3(_Clamp));
    float brightest = max(c.r, max(c.g, c.b)), soft = clamp(brightest - _Threshold.y, 0.0, _Threshold.z);
    soft *= soft * _Threshold.w;
    oColour = vec4(c * max(soft, brightest - _Threshold.x) / max(brightest, 0.001), 1.0);
}
#endif
