// Sharp where it is in focus, else blurred.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "focus.glsl"
uniform sampler2D _MainTex, _DofTexture;
layout(location = 0) out vec4 oColour;
void main() {
    vec4 sharp = texture(_MainTex, vPlace);
    vec4 blurred = texture(_DofTexture, vPlace);
    float far = smoothstep(0.02, 0.35, max(abs(outOfFocus(vPlace)), -blurred.a));
    oColour = vec4(mix(sharp.rgb, blurred.rgb, far), sharp.a);
}
#endif
