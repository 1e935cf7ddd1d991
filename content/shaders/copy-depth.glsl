#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _CameraDepthAttachment;
void main() { gl_FragDepth = texture(_CameraDepthAttachment, vPlace).r; }
#endif
