// Follows the view on from smooth ground until it meets something that the picture shows.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "frame.glsl"
uniform sampler2D _MainTex, _CameraDepthTexture;
uniform vec4 _ReflectionTrace;          // step to a metre of distance, farthest way, most steps
layout(location = 0) out vec4 oColour;

vec3 worldAt(vec2 place, float depth) {
    vec4 at = _ClipToWorld * vec4(vec3(place, depth) * 2.0 - 1.0, 1.0);
    return at.xyz / at.w;
}

void main() {
    float mirrors = 1.0 - texture(_MainTex, vPlace).a;
    oColour = vec4(0.0);
    if (mirrors < 0.01) return;
    vec3 from = worldAt(vPlace, texture(_CameraDepthTexture, vPlace).r), view = from - _CameraPosition;
    float far = length(view), stride = far * _ReflectionTrace.x * 1.2, gone = 0.0;
    vec3 way = reflect(view / far, vec3(0.0, 1.0, 0.0));
    int most = int(_ReflectionTrace.z);
    for (int i = 0; i < most; i++) {
        gone += stride;
        stride *= 1.06;
        vec4 clip = _WorldToClip * vec4(from + way * gone, 1.0);
        vec3 at = clip.xyz / clip.w * 0.5 + 0.5;
        if (gone > _ReflectionTrace.y || clip.w <= 0.0 || any(lessThan(at.xy, vec2(0.0))) || any(greaterThan(at.xy, vec2(1.0)))) return;
        float seen = texture(_CameraDepthTexture, at.xy).r;
        if (seen < at.z && distance(worldAt(at.xy, seen), from + way * gone) < stride * 2.5) {
            vec2 edge = min(at.xy, 1.0 - at.xy) * 8.0;
            oColour = vec4(min(texture(_MainTex, at.xy).rgb, vec3(6.0)), 1.0) * mirrors * clamp(min(edge.x, edge.y), 0.0, 1.0);
            return;
        }
    }
}
#endif
