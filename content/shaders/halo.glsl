// A soft ball of light around what glows, where the glow isn't looked for in the picture.
#include "frame.glsl"
#include "clear-thing.glsl"
#ifdef FRAGMENT
void main() {
    float nv = dot(normalize(vNormal), normalize(_CameraPosition - vAt));
    oColour = vec4(_TeamColour * (nv * nv * nv * nv * _Strength), 0.0);
}
#endif
