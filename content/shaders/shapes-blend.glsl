// Gives each pixel beside an edge its share of the neighbour.
#include "full-screen.glsl"
#ifdef FRAGMENT
uniform sampler2D _MainTex, _BlendTexture;
layout(location = 0) out vec4 oColour;
void main() {
    ivec2 at = ivec2(gl_FragCoord.xy), last = textureSize(_MainTex, 0) - 1;
    vec4 own = texelFetch(_BlendTexture, at, 0);
    float above = texelFetch(_BlendTexture, min(at + ivec2(0, 1), last), 0).g, right = texelFetch(_BlendTexture, min(at + ivec2(1, 0), last), 0).a;
    vec4 centre = texelFetch(_MainTex, at, 0);
    vec2 upright = vec2(own.r, above), level = vec2(own.b, right);
    bool isLevel = max(level.x, level.y) > max(upright.x, upright.y);
    vec2 share = isLevel ? level : upright;
    oColour = centre;
    if (share.x + share.y < 0.004) return;
    ivec2 way = isLevel ? ivec2(1, 0) : ivec2(0, 1);
    vec4 before = texelFetch(_MainTex, max(at - way, ivec2(0)), 0), after = texelFetch(_MainTex, min(at + way, last), 0);
    oColour = centre * (1.0 - share.x - share.y) + before * share.x + after * share.y;
}
#endif
