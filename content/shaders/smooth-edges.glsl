// Takes the steps out of edges: where brightness changes, the picture is blurred along the edge and never across it. The flatter an
// edge lies, the longer its steps are, and the farther this reads. The picture has its brightness as alpha.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "noise.glsl"
uniform sampler2D _MainTex;
layout(location = 0) out vec4 oColour;

const float Longest = 8.0;              // pixels

void main() {
    ivec2 size = textureSize(_MainTex, 0), at = clamp(ivec2(vPlace * vec2(size)), ivec2(1), size - 2);
    float centre = texelFetch(_MainTex, at, 0).a;
    float a = texelFetchOffset(_MainTex, at, 0, ivec2(-1, 1)).a, b = texelFetchOffset(_MainTex, at, 0, ivec2(1, 1)).a;
    float c = texelFetchOffset(_MainTex, at, 0, ivec2(-1, -1)).a, d = texelFetchOffset(_MainTex, at, 0, ivec2(1, -1)).a;
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float flattest = min(abs(along.x), abs(along.y)) + 0.01 + (a + b + c + d) * 0.01;
    along = clamp(along / flattest, -Longest, Longest) / vec2(size);

    vec4 near = (texture(_MainTex, vPlace - along / 6.0) + texture(_MainTex, vPlace + along / 6.0)) * 0.5;
    vec4 far = near * 0.5 + (texture(_MainTex, vPlace - along * 0.5) + texture(_MainTex, vPlace + along * 0.5)) * 0.25;
    float darkest = min(centre, min(min(a, b), min(c, d))), brightest = max(centre, max(max(a, b), max(c, d)));
    bool hasLeft = far.a < darkest || far.a > brightest;            // the edge has turned away
    oColour = vec4(addNoise(hasLeft ? near.rgb : far.rgb, gl_FragCoord.xy), 1.0);
}
#endif
