// Blurs along one axis.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec2 _BlurStep;
layout(location = 0) out vec4 oColour;
void main() {
    vec3 c = texture(_MainTex, vPlace).rgb * 0.227027;
    c += (texture(_MainTex, vPlace + _BlurStep * 1.384615).rgb + texture(_MainTex, vPlace - _BlurStep * 1.384615).rgb) * 0.316216;
    c += (texture(_MainTex, vPlace + _BlurStep * 3.230769).rgb + texture(_MainTex, vPlace - _BlurStep * 3.230769).rgb) * 0.070270;
    oColour = vec4(c, 1.0);
}
#endif
