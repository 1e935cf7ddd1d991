// The pictures of effects, drawn by formula. An alpha of 0 adds light.
#include "frame.glsl"
#ifdef VERTEX
layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec3 aPicture;      // corner, kind
layout(location = 2) in vec4 aColour;
out vec3 vAt, vPicture;
out vec4 vColour;
void main() {
    vAt = aPlace;
    vPicture = aPicture;
    vColour = aColour;
    gl_Position = _WorldToClip * vec4(aPlace, 1.0);
}
#else
#include "air.glsl"
in vec3 vAt, vPicture;
in vec4 vColour;
layout(location = 0) out vec4 oColour;

vec3 fire(float heat) {
    vec3 c = mix(vec3(1.3, 0.13, 0.07), vec3(4.6, 0.95, 0.08), smoothstep(0.0, 0.35, heat));
    c = mix(c, vec3(7.0, 3.3, 0.35), smoothstep(0.35, 0.65, heat));
    return mix(c, vec3(9.0, 7.5, 4.0), smoothstep(0.65, 1.0, heat));
}

// Five soft lumps around a ball: the sine of five times the angle, without any sine.
float lumps(vec2 p, float r) {
    vec2 d = p / max(r, 0.001);
    float c = d.x * d.x;
    return d.y * ((16.0 * c - 12.0) * c + 1.0);
}

void main() {
    vec2 p = vPicture.xy;
    int kind = int(vPicture.z + 0.5);
    float r = length(p), a;
    r *= 1.0 + (kind == 0 ? 0.05 : kind == 6 ? 0.07 : 0.0) * lumps(p, r);
    vec3 c = vColour.rgb;
    if (kind == 0) {            // puff
        a = smoothstep(1.0, 0.80, r);
        c *= mix(0.66, 1.18, smoothstep(-0.5, 0.7, p.y * 0.55 - p.x * 0.25 + (1.0 - r) * 0.35));
        c = fog(c, vAt, 0.0);
    } else if (kind == 1) {     // glow
        a = max(1.0 - r, 0.0);
        a *= a;
    } else if (kind == 2) {     // streak
        a = smoothstep(1.0, 0.0, abs(p.x)) * smoothstep(1.0, 0.7, abs(p.y)) * smoothstep(-1.0, 0.8, p.y);
    } else if (kind == 3) {     // star
        float heart = max(1.0 - r * 2.2, 0.0);
        a = min(max(0.0, 1.0 - sqrt(abs(p.x)) - sqrt(abs(p.y))) * 2.5 + heart * heart, 1.5);
    } else if (kind == 4) {     // ring
        a = smoothstep(0.70, 0.86, r) * smoothstep(1.0, 0.94, r);
    } else if (kind == 5) {     // shade
        vec2 q = max(abs(p) - vec2(0.35, 0.5), 0.0) / vec2(0.65, 0.5);
        a = 1.0 - smoothstep(0.0, 1.0, length(q));
    } else if (kind == 6) {     // fire
        a = smoothstep(1.0, 0.88, r);
        c = fire(clamp(vColour.r - p.y * 0.34 - r * r * 0.22, 0.0, 1.0));
    } else {                    // skid mark
        a = smoothstep(1.0, 0.6, abs(p.x));
    }
    oColour = vec4(c * a * (vColour.a > 0.0 ? vColour.a : 1.0), a * vColour.a);
}
#endif
