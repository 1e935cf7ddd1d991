// A smaller picture that knows how far out of focus it is. What is sharp keeps out of the blur around it.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "focus.glsl"
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;
void main() { oColour = vec4(min(texture(_MainTex, vPlace).rgb, vec3(12.0)), outOfFocus(vPlace)); }
#endif
