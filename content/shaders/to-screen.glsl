// The picture of a camera without post-processing.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "exposure.glsl"

uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;

void main() { oColour = vec4(expose(texture(_MainTex, vPlace).rgb), 1.0); }
#endif
