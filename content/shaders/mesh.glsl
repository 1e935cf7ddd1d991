// The vertex stage of everything that is painted: one colour to a part, so it passes flat. Needs frame.glsl.
#pragma keywords LEVEL_SHADOWS WIND_ENABLED HAS_SWAYING_PARTS HAS_LINES

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aColour;       // and how much of the sky the point sees
layout(location = 3) in vec4 aSurface;      // gloss, metal, glow / 8, role

#ifdef HAS_LINES
layout(location = 4) in vec4 aLine;         // on the edge of a line: the way out of it (x, z), and its width in metres
layout(location = 5) in vec4 aSurroundings; // the colour beside it
#endif

uniform mat4 _ObjectToWorld;
uniform vec3 _BodyColour, _AccentColour, _TeamColour;
uniform vec4 _WindParameters;               // waves to a metre, how far things sway
uniform vec4 _WindTimePeriod;

out vec3 vAt, vNormal;
out float vOpen;
flat out vec3 vColour;
flat out vec4 vSurface;                     // gloss, metal, glow, 1 for tiles

#ifdef LEVEL_SHADOWS
uniform mat4 _WorldToLevelShadow;
out vec3 vLevelShadow;                      // the place in the level's shadow map
#endif

vec3 toLinear(vec3 c) { return c * (c * (c * 0.305306 + 0.682171) + 0.012523); }

// Like sines of full turns, but cheap: the processor may have to do this for every vertex.
vec2 waves(vec2 turns) {
    vec2 x = abs(fract(turns) * 2.0 - 1.0);
    return x * x * (6.0 - 4.0 * x) - 1.0;
}

#ifdef HAS_LINES
// How many pixels a small step on the ground is.
vec2 inPicture(vec4 clip, vec3 way) {
    vec4 moved = _WorldToClip * vec4(way, 0.0);
    return (moved.xy - clip.xy / clip.w * moved.w) / clip.w * _PictureSize * 0.5;
}

// Lines narrower than a pixel would break into dashes. They are drawn that wide, and so much paler: tells how much.
float widenLine(inout vec4 at) {
    vec4 clip = _WorldToClip * at;
    if (aLine.z == 0.0 || clip.w < 1.0) return 1.0;
    vec3 across = mat3(_ObjectToWorld) * vec3(aLine.x, 0.0, aLine.y), along = vec3(-across.z, 0.0, across.x);
    vec2 a = inPicture(clip, across), b = inPicture(clip, along);
    float pixels = abs(a.x * b.y - a.y * b.x) / max(length(b), 1e-6) * aLine.z;
    float wider = clamp(1.2 / max(pixels, 1e-3), 1.0, 10.0);
    at.xyz += across * (aLine.z * 0.5 * (wider - 1.0));
    return 1.0 / wider;
}
#endif

void main() {
    int role = int(aSurface.w * 255.0 + 0.5);
    vec4 at = _ObjectToWorld * vec4(aPosition, 1.0);
#if defined(WIND_ENABLED) && defined(HAS_SWAYING_PARTS)
    vec2 wave = waves(_WindTimePeriod.xw * 0.159 + (at.x + at.z) * _WindParameters.x);
    at.xz += wave * (role == 9 ? _WindParameters.y : 0.0);
#endif
#ifdef HAS_LINES
    float ownShare = widenLine(at);
#endif
    vAt = at.xyz;
    vNormal = mat3(_ObjectToWorld) * aNormal.xyz;
#ifdef LEVEL_SHADOWS
    vLevelShadow = (_WorldToLevelShadow * vec4(vAt + vNormal * 0.05, 1.0)).xyz - vec3(0.0, 0.0, 0.0006);
#endif
    vColour = role == 1 ? _BodyColour : role == 2 ? _AccentColour : role == 3 ? _TeamColour : toLinear(aColour.rgb);
#ifdef HAS_LINES
    vColour = mix(toLinear(aSurroundings.rgb), vColour, ownShare);
#endif
    vOpen = aColour.a;
    vSurface = vec4(aSurface.xy, aSurface.z * 8.0, role == 8 ? 1.0 : 0.0);
    gl_Position = _WorldToClip * at;
}
#else
in vec3 vAt, vNormal;
in float vOpen;
flat in vec3 vColour;
flat in vec4 vSurface;
#ifdef LEVEL_SHADOWS
in vec3 vLevelShadow;
#endif
#endif
