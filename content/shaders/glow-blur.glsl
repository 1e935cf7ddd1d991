// Blurs along one axis: nine points by five readings between pixels.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _BlurDirection;
layout(location = 0) out vec4 oColour;
void main() {
    vec2 way = _BlurDirection.xy / vec2(textureSize(_MainTex, 0)) * 2.0;
    vec3 near = texture(_MainTex, vPlace + way * 1.385).rgb + texture(_MainTex, vPlace - way * 1.385).rgb;
    vec3 far = texture(_MainTex, vPlace + way * 3.231).rgb + texture(_MainTex, vPlace - way * 3.231).rgb;
    oColour = vec4(texture(_MainTex, vPlace).rgb * 0.227 + near * 0.316 + far * 0.0703, 1.0);
}
#endif
