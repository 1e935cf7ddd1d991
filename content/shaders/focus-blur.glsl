// Blurs along one axis, as far as each place is out of focus.
#include "full-screen.glsl"
#ifdef FRAGMENT
#pragma keywords _HIGH_QUALITY_SAMPLING
uniform sampler2D _MainTex;
uniform vec2 _BlurDirection;
uniform vec4 _CoCParams;
layout(location = 0) out vec4 oColour;

#ifdef _HIGH_QUALITY_SAMPLING
const int Reach = 6;
#else
const int Reach = 3;
#endif

void main() {
    vec4 centre = texture(_MainTex, vPlace);
    vec2 way = _BlurDirection / vec2(textureSize(_MainTex, 0)) * (centre.a * _CoCParams.z * 2.4);
    vec3 sum = centre.rgb * 0.24;
    float weight = 0.24;
    for (int i = -Reach; i <= Reach; i++) {
        vec4 c = texture(_MainTex, vPlace + way * float(i) * 3.0 / float(Reach));
        float w = exp(-float(i * i) * 1.98 / float(Reach * Reach)) * 0.75 / float(Reach) * clamp(c.a * 8.0, 0.0, 1.0);
        sum += c.rgb * w;
        weight += w;
    }
    oColour = vec4(sum / weight, centre.a);
}
#endif
