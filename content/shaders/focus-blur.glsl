// Blurs along one axis, as far as each place is out of focus.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec2 _BlurDirection;
uniform vec4 _CoCParams;
layout(location = 0) out vec4 oColour;
void main() {
    vec4 centre = texture(_MainTex, vPlace);
    vec2 way = _BlurDirection / vec2(textureSize(_MainTex, 0)) * (centre.a * _CoCParams.z * 2.4);
    vec3 sum = centre.rgb * 0.24;
    float weight = 0.24;
    for (int i = -3; i <= 3; i++) {
        vec4 c = texture(_MainTex, vPlace + way * float(i));
        float w = exp(-float(i * i) * 0.22) * 0.25 * clamp(c.a * 8.0, 0.0, 1.0);
        sum += c.rgb * w;
        weight += w;
    }
    oColour = vec4(sum / weight, centre.a);
}
#endif
