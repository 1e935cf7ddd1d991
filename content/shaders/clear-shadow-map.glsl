// Empties a part of the shadow map.
#include "full-screen.glsl"
#ifdef FRAGMENT
void main() { gl_FragDepth = 1.0; }
#endif
