// The view is painted on a cylinder and looked at from behind its middle.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _Params;                   // half the view at a distance of 1, how far behind the middle, how much of the view is left
layout(location = 0) out vec4 oColour;
void main() {
    vec2 view = (vPlace * 2.0 - 1.0) * _Params.xy * _Params.w;
    float d = _Params.z, ahead = 1.0 + d, square = view.x * view.x + ahead * ahead, b = d * ahead;
    float t = (b + sqrt(max(b * b - square * (d * d - 1.0), 0.0))) / square;       // where the ray meets the cylinder
    vec2 at = view * t / (ahead * t - d);
    oColour = texture(_MainTex, at / _Params.xy * 0.5 + 0.5);
}
#endif
