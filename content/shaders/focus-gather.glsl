// What each point of light becomes behind an aperture: all points whose circle reaches here add up.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _BokehKernel[42];
uniform vec4 _CoCParams;
layout(location = 0) out vec4 oColour;
void main() {
    vec4 centre = texture(_MainTex, vPlace);
    vec3 sum = centre.rgb;
    float weight = 1.0;
    for (int i = 0; i < 42; i++) {
        vec2 way = _BokehKernel[i].xy;
        vec4 c = texture(_MainTex, vPlace + way * vec2(_CoCParams.w, 1.0) * _CoCParams.z);
        float own = c.a > centre.a ? min(abs(c.a), abs(centre.a)) : abs(c.a);      // what lies behind never covers what is before it
        float w = clamp((own - length(way)) * 12.0 + 1.0, 0.0, 1.0);
        sum += c.rgb * w;
        weight += w;
    }
    oColour = vec4(sum / weight, centre.a);
}
#endif
