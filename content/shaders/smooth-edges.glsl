#include "full-screen.glsl"
#ifdef FRAGMENT
#include "edges.glsl"
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() {
    ivec2 at = ivec2(vPlace * vec2(textureSize(_MainTex, 0)));
    oColour = vec4(smoothEdge(_MainTex, at, texelFetch(_MainTex, at, 0).rgb), 1.0);
}
#endif
