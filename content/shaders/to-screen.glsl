// Linear light as a screen wants it, and nothing else.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() {
    vec3 c = clamp(texture(_MainTex, vPlace).rgb, 0.0, 1.0);
    oColour = vec4(mix(c * 12.92, 1.055 * pow(c, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c)), 1.0);
}
#endif
