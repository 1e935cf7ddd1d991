#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _BlurDirection;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 way = _BlurDirection.xy / vec2(textureSize(_MainTex, 0));
    oColour = texture(_MainTex, vPlace) * 0.4 + (texture(_MainTex, vPlace + way * 1.4) + texture(_MainTex, vPlace - way * 1.4)) * 0.3;
}
#endif
