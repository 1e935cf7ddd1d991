// A wider glow joins the next finer one.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex, _MainTexLowMip;
uniform float _Scatter;
layout(location = 0) out vec4 oColour;
void main() { oColour = vec4(mix(texture(_MainTex, vPlace).rgb, texture(_MainTexLowMip, vPlace).rgb, _Scatter), 1.0); }
#endif
