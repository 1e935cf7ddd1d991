// Puts back what the shadows of moving things covered.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _StandingShadowmapTexture;
void main() { gl_FragDepth = texelFetch(_StandingShadowmapTexture, ivec2(gl_FragCoord.xy), 0).r; }
#endif
