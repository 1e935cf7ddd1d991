// Black in place of what is no number.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() {
    vec4 c = texelFetch(_MainTex, ivec2(vPlace * vec2(textureSize(_MainTex, 0))), 0);
    bool isLight = !any(isnan(c)) && !any(isinf(c));
    oColour = isLight ? c : vec4(0.0, 0.0, 0.0, 1.0);
}
#endif
