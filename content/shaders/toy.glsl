// Lacquered toys in warm light: a soft sheen with a sharp glint, the sky in their rims, and coloured shade.
#include "frame.glsl"
#include "mesh.glsl"
#ifdef FRAGMENT
#include "air.glsl"
#include "shadows.glsl"
#include "projector.glsl"
#include "ambient-volumes.glsl"
#pragma keywords POINT_LIGHTS _DEPTH_MRT_ENABLED FADES MIRRORS

uniform float _Flash, _Fade;
uniform vec4 _Sight;                        // what the picture is about, and how far the level gives way to the sight of it
#ifdef MIRRORS
uniform float _IsGround;                    // the roof of a vehicle is too small to show more than smears
#endif
uniform vec4 _PointLightPlaces[4];          // and 1 / range squared
uniform vec4 _PointLightColours[4];

layout(location = 0) out vec4 oColour;
#ifdef _DEPTH_MRT_ENABLED
layout(location = 1) out float oDepth;
#endif

// Rubber tiles: a soft seam, and each a touch different. A seam narrower than a pixel darkens it by its share, or it would be dotted.
float tiles(vec3 at) {
    const float Seam = 0.024;
    vec2 cell = at.xz / 3.0, id = floor(cell), pixel = max(fwidth(cell), vec2(0.01));
    vec2 seams = clamp((abs(fract(cell) - 0.5) - 0.5 + (Seam + pixel) * 0.5) / pixel, 0.0, 1.0) * min(Seam / pixel, 1.0);
    return (fract(dot(id, vec2(0.7549, 0.5698))) - 0.5) * 0.07 - max(seams.x, seams.y) * 0.22;
}

// How much of a place to leave out, as it hides what the picture is about: all around the eye, less before the subject. The ground stays.
float hides(vec3 at) {
    vec3 sight = _Sight.xyz - _CameraPosition, way = at - _CameraPosition;
    float far = length(sight), along = clamp(dot(way, sight) / far, 0.0, max(far - 1.5, 0.0));
    float hiding = clamp(3.2 - 2.0 * along / far - distance(way, sight * (along / far)), 0.0, 0.9);
    return hiding * _Sight.w * clamp((at.y - _Sight.y) * 3.0, 0.0, 1.0);
}

// Which pixels of a fading thing are left out: evenly spread, however many they are.
bool isLeftOut(ivec2 pixel) {
    int x = pixel.x ^ pixel.y, order = (x & 1) << 3 | (pixel.y & 1) << 2 | (x & 2) | (pixel.y & 2) >> 1;
    return (float(order) + 0.5) / 16.0 < max(_Fade, hides(vAt));
}

void main() {
#ifdef FADES
    if (isLeftOut(ivec2(gl_FragCoord.xy))) discard;
#endif
    vec3 n = normalize(vNormal), v = normalize(_CameraPosition - vAt);
    float nv = clamp(dot(n, v), 0.0, 1.0), nl = dot(n, _MainLightDirection);
    float lit = sunAt(vAt, n);
    float gloss = vSurface.x, metal = vSurface.y, tiled = vSurface.w;
    vec3 base = vColour * (1.0 + tiled * tiles(vAt));

    float open = clamp(vOpen, 0.0, 1.0);                            // it may overshoot at the edge of a multisampled triangle
#ifdef AO_VOLUMES
    open *= openInVolumes(vAt);
#endif
    vec3 shade = open / (1.0 - base * (1.0 - open) * 0.8);          // light bounces between bright faces: their corners stay coloured
    vec3 ambient = mix(_GroundLight, _SkyLight, n.y * 0.5 + 0.5) * shade;
    float face = clamp(nl * 1.08 - 0.04, 0.0, 1.0) * lit;
    vec3 sun = _MainLightColour * face * mix(vec3(1.0, 0.62, 0.5), vec3(1.0), smoothstep(0.0, 0.45, face));
#ifdef HAS_PROJECTOR
    sun *= projected(vAt, n);
#endif
    vec3 colour = base * (1.0 - metal * 0.75) * (ambient + sun);
#ifdef POINT_LIGHTS
    for (int i = 0; i < 4; i++) {
        vec3 way = _PointLightPlaces[i].xyz - vAt;
        float far = dot(way, way) * _PointLightPlaces[i].w, fade = max(1.0 - far, 0.0);
        colour += base * _PointLightColours[i].rgb * (fade * fade * max(dot(n, way) * inversesqrt(dot(way, way) + 0.01) * 0.7 + 0.3, 0.0));
    }
#endif

    float rim = (1.0 - nv) * (1.0 - nv);
    rim *= rim;
    float up = reflect(-v, n).y;                                    // a simple sky is enough for a mirror
    vec3 mirror = mix(_SkyDepth, mix(_SkyHorizon, _SkyZenith, clamp(up * 1.4, 0.0, 1.0)), clamp(up * 5.0 + 0.5, 0.0, 1.0));
    colour += mirror * (0.35 + 0.65 * open) * mix(vec3((0.06 + 0.55 * rim) * gloss * gloss), base * 1.1, metal);
    float h = max(dot(n, normalize(v + _MainLightDirection)), 0.0);
    h *= h; h *= h;                                                 // powers by hand: pow() is dear
    float h8 = h * h, h28 = h8 * h8 * h8 * h, h112 = h28 * h28;
    h112 *= h112;
    colour += _MainLightColour * (lit * gloss * gloss * (h112 * h112 * 2.4 + h28 * 0.16));
    colour += _SkyLight * (rim * 0.35 * open * (n.y * 0.4 + 0.6) * (1.0 - tiled));
    colour += base * vSurface.z;
    colour = mix(colour, vec3(1.2) + colour * 1.2, _Flash);         // white, but still round
    float mirrors = 0.0;
#ifdef MIRRORS
    mirrors = smoothstep(0.9, 0.99, n.y) * clamp(gloss * 1.2, 0.0, 0.7) * _IsGround;
#endif
    oColour = vec4(fog(colour, vAt, 0.0), 1.0 - mirrors);           // the alpha is for reflections
#ifdef _DEPTH_MRT_ENABLED
    oDepth = gl_FragCoord.z;
#endif
}
#endif
