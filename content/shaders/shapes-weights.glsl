// Follows each edge to both ends. Its length, and where it goes on there, tell the slant that its steps stand for.
#include "full-screen.glsl"
#ifdef FRAGMENT
#pragma keywords _SMAA_PRESET_LOW _SMAA_PRESET_MEDIUM
uniform sampler2D _MainTex, _AreaTexture;
layout(location = 0) out vec4 oColour;      // shares of the neighbour: for the pixels above and below, right and left of the edge

#if defined(_SMAA_PRESET_LOW)
const int Farthest = 7;
#elif defined(_SMAA_PRESET_MEDIUM)
const int Farthest = 15;
#else
const int Farthest = 31;
#endif

// Both sides of the edge in one reading, its own side by three quarters. With `across` the edge is upright.
vec2 edgesAt(vec2 at, bool across) {
    vec2 place = at + (across ? vec2(-0.25, 0.0) : vec2(0.0, -0.25));
    vec2 edges = texture(_MainTex, place / vec2(textureSize(_MainTex, 0))).rg;
    return across ? edges.gr : edges;       // what crosses the edge, then the edge itself
}

// How far the edge goes, and what crosses it there. Edges lie on the lower and left sides of their pixels, so the way on looks one ahead.
vec2 follow(vec2 at, vec2 way, bool across) {
    bool isForward = way.x + way.y > 0.0;
    vec2 edges = isForward ? edgesAt(at + way, across) : edgesAt(at, across);
    for (int far = 0; far < Farthest; far++) {
        if (edges.x > 0.1) return vec2(float(far), edges.x);
        vec2 next = edgesAt(at + way * float(isForward ? far + 2 : far + 1), across);
        if ((isForward ? edges.y : next.y) < 0.7) return vec2(float(far), 0.0);
        edges = next;
    }
    return vec2(float(Farthest), 0.0);
}

vec2 areas(vec2 at, vec2 way, bool across) {
    vec2 before = follow(at, -way, across), after = follow(at, way, across);
    vec2 cell = floor(vec2(before.y, after.y) * 4.0 + 0.5);
    return texelFetch(_AreaTexture, ivec2(cell * 32.0 + vec2(before.x, after.x)), 0).rg;
}

void main() {
    vec2 at = gl_FragCoord.xy, edges = texelFetch(_MainTex, ivec2(at), 0).rg;
    oColour = vec4(0.0);
    if (edges.g > 0.0) oColour.rg = areas(at, vec2(1.0, 0.0), false);
    if (edges.r > 0.0) oColour.ba = areas(at, vec2(0.0, 1.0), true);
}
#endif
