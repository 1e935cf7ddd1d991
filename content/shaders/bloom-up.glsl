// A smaller picture of the glow joins the next larger one.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex, _MainTexLowMip;
uniform float _SampleScale;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 t = _SampleScale / vec2(textureSize(_MainTex, 0));
    vec3 wide = 0.25 * (texture(_MainTex, vPlace + vec2(-t.x, -t.y)).rgb + texture(_MainTex, vPlace + vec2(t.x, -t.y)).rgb
        + texture(_MainTex, vPlace + vec2(-t.x, t.y)).rgb + texture(_MainTex, vPlace + t).rgb);
    oColour = vec4(mix(texture(_MainTexLowMip, vPlace).rgb, wide, 0.65), 1.0);
}
#endif
