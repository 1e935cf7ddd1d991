// The pictures of effects, drawn by formula. An alpha of 0 adds light.
#include "frame.glsl"
#ifdef VERTEX
layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec4 aPicture;      // corner, kind with a turn after the point, metres by which its depth is nearer
layout(location = 2) in vec4 aColour;
out vec3 vAt;
out vec2 vCorner;
out vec4 vColour;
flat out vec2 vTurn;
flat out int vKind;
void main() {
    vAt = aPlace;
    vTurn = vec2(sin(fract(aPicture.z) * 6.283), cos(fract(aPicture.z) * 6.283));
    vCorner = aPicture.xy;
    vKind = int(aPicture.z);
    vColour = aColour;
    gl_Position = _WorldToClip * vec4(aPlace, 1.0);
    if (aPicture.w > 0.0) {
        vec3 way = _CameraPosition - aPlace;
        vec4 nearer = _WorldToClip * vec4(aPlace + way * min(aPicture.w / length(way), 0.5), 1.0);
        gl_Position.z = nearer.z / nearer.w * gl_Position.w;
    }
}
#else
#include "air.glsl"
in vec3 vAt;
in vec2 vCorner;
in vec4 vColour;
flat in vec2 vTurn;
flat in int vKind;
layout(location = 0) out vec4 oColour;

vec3 fire(float heat) {
    vec3 c = mix(vec3(1.3, 0.13, 0.07), vec3(4.6, 0.95, 0.08), smoothstep(0.0, 0.35, heat));
    c = mix(c, vec3(7.0, 3.3, 0.35), smoothstep(0.35, 0.65, heat));
    return mix(c, vec3(9.0, 7.5, 4.0), smoothstep(0.65, 1.0, heat));
}

// Five soft lumps around a ball: the sine of five times the angle, without any sine.
float lumps(vec2 p, float r) {
    vec2 d = p / max(r, 0.001), d2 = d * d;
    vec2 five = d.yx * ((16.0 * d2 - 12.0) * d2 + 1.0);
    return dot(five, vTurn.yx);
}

void main() {
    vec2 p = vCorner;
    float r = length(p), a;
    r *= 1.0 + (vKind == 0 ? 0.04 : vKind == 6 ? 0.06 : 0.0) * lumps(p, r);
    vec3 c = vColour.rgb;
    if (vKind == 0) {            // puff
        a = smoothstep(1.0, 0.80, r);
        c *= mix(0.66, 1.18, smoothstep(-0.5, 0.7, p.y * 0.55 - p.x * 0.25 + (1.0 - r) * 0.35));
        c = fog(c, vAt, 0.0);
    } else if (vKind == 1) {     // glow
        a = max(1.0 - r, 0.0);
        a *= a;
    } else if (vKind == 2) {     // streak
        a = smoothstep(1.0, 0.0, abs(p.x)) * smoothstep(1.0, 0.7, abs(p.y)) * smoothstep(-1.0, 0.8, p.y);
    } else if (vKind == 3) {     // star
        float heart = max(1.0 - r * 2.2, 0.0);
        a = min(max(0.0, 1.0 - sqrt(abs(p.x)) - sqrt(abs(p.y))) * 2.5 + heart * heart, 1.5);
    } else if (vKind == 4) {     // ring
        a = smoothstep(0.70, 0.86, r) * smoothstep(1.0, 0.94, r);
    } else if (vKind == 5) {     // shade
        vec2 q = max(abs(p) - vec2(0.35, 0.5), 0.0) / vec2(0.65, 0.5);
        a = 1.0 - smoothstep(0.0, 1.0, length(q));
    } else if (vKind == 6) {     // fire
        a = smoothstep(1.0, 0.88, r);
        c = fire(clamp(vColour.r - p.y * 0.34 - r * r * 0.22, 0.0, 1.0));
    } else {                    // band
        a = smoothstep(1.0, 0.6, abs(p.x));
    }
    oColour = vec4(c * a * (vColour.a > 0.0 ? vColour.a : 1.0), a * vColour.a);
}
#endif
