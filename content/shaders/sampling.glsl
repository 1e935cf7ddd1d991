// A picture made smaller: four readings between the pixels.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 t = 1.0 / vec2(textureSize(_MainTex, 0));
    oColour = 0.25 * (texture(_MainTex, vPlace + vec2(-t.x, -t.y)) + texture(_MainTex, vPlace + vec2(t.x, -t.y))
        + texture(_MainTex, vPlace + vec2(-t.x, t.y)) + texture(_MainTex, vPlace + t));
}
#endif
