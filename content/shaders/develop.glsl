// From light to a picture: glow, exposure, and a little grading.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "edges.glsl"
#include "exposure.glsl"
#pragma keywords SMOOTH_EDGES

uniform sampler2D _MainTex, _Bloom_Texture;
uniform float _Bloom;
uniform vec4 _Grading;              // saturation, contrast, how much darker the corners are, the least alpha: from 0 on it tells the brightness

layout(location = 0) out vec4 oColour;

void main() {
    ivec2 at = ivec2(vPlace * vec2(textureSize(_MainTex, 0)));
    vec3 c = texelFetch(_MainTex, at, 0).rgb;
#ifdef SMOOTH_EDGES
    c = smoothEdge(_MainTex, at, c);
#endif
    c = expose(c + texture(_Bloom_Texture, vPlace).rgb * _Bloom);
    c = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, _Grading.x);
    c = mix(c, c * c * (3.0 - 2.0 * c), _Grading.y);
    vec2 corner = vPlace - 0.5;
    c *= 1.0 - dot(corner, corner) * _Grading.z;
    oColour = vec4(c, max(dot(c, vec3(0.3, 0.59, 0.11)), _Grading.w));
}
#endif
