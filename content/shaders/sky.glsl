#include "full-screen.glsl"
#ifdef FRAGMENT
#include "frame.glsl"
#include "air.glsl"

layout(location = 0) out vec4 oColour;

void main() {
    vec4 far = _ClipToWorld * vec4(vPlace * 2.0 - 1.0, 1.0, 1.0);
    vec3 direction = normalize(far.xyz / far.w - _CameraPosition);
    vec3 disc = _MainLightColour * smoothstep(0.9990, 0.9994, dot(direction, _MainLightDirection)) * 3.0;
    oColour = vec4(sky(direction) + disc, 1.0);
}
#endif
