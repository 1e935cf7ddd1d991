// Each point is smeared along the way that it came since the frame before.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "frame.glsl"
uniform sampler2D _MainTex, _CameraDepthTexture;
uniform mat4 _PrevViewProjM;
uniform vec4 _MotionBlur;               // strength, the longest smear, readings
layout(location = 0) out vec4 oColour;
void main() {
    vec4 at = _ClipToWorld * vec4(vec3(vPlace, texture(_CameraDepthTexture, vPlace).r) * 2.0 - 1.0, 1.0);
    vec4 before = _PrevViewProjM * vec4(at.xyz / at.w, 1.0);
    vec2 way = (vPlace - (before.xy / before.w * 0.5 + 0.5)) * _MotionBlur.x;
    way *= min(1.0, _MotionBlur.y / max(length(way), 1e-6));
    vec3 sum = vec3(0.0);
    int count = int(_MotionBlur.z);
    for (int i = 0; i < count; i++) sum += texture(_MainTex, vPlace + way * ((float(i) + 0.5) / float(count) - 0.5)).rgb;
    oColour = vec4(sum / float(count), 1.0);
}
#endif
