#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex, _SSRTexture;
layout(location = 0) out vec4 oColour;
void main() {
    vec4 c = texture(_MainTex, vPlace), mirrored = texture(_SSRTexture, vPlace);
    oColour = vec4(c.rgb * (1.0 - mirrored.a) + mirrored.rgb, c.a);
}
#endif
