// A picture as it is.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() { oColour = texture(_MainTex, vPlace); }
#endif
