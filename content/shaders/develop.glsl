// From light to a picture: glow, exposure, a little grading, and what the lens does.
#include "full-screen.glsl"
#ifdef FRAGMENT
#include "exposure.glsl"
#include "noise.glsl"
#pragma keywords _CK_BLOOM_LQ _CK_BLOOM_HQ _BLOOM_LQ_DIRT _DISTORTION _CHROMATIC_ABERRATION VIGNETTE CURVED_VIGNETTE NO_TONEMAP GRADED

uniform sampler2D _MainTex, _Bloom_Texture;
uniform vec3 _BloomColor;
#ifdef _CK_BLOOM_HQ
uniform float _SampleScale;
#endif
#ifdef _BLOOM_LQ_DIRT
uniform sampler2D _LensDirt_Texture;
uniform vec4 _LensDirt_Params;      // how much of the texture the picture shows, strength
#endif
uniform vec4 _Grading;              // saturation, contrast, nothing, the least alpha: from 0 on it tells the brightness
uniform vec4 _Distortion_Params1;   // middle, how much of it counts in each direction
uniform vec4 _Distortion_Params2;   // angle, twice the tangent of half of it, 1 / scale, amount
uniform float _Chroma_Params;
uniform vec4 _Vignette_Params1;     // colour, how wide the picture is to its height
uniform vec4 _Vignette_Params2;     // middle, how near the corners are, curve

layout(location = 0) out vec4 oColour;

#ifdef GRADED
uniform sampler2D _InternalLut;     // squares side by side, one for each step of blue
uniform vec4 _Lut_Params;           // 1 / width, 1 / height, steps less one

vec3 grade(vec3 c) {
    vec3 at = clamp(c, 0.0, 1.0) * _Lut_Params.z;
    float square = floor(at.b), wide = _Lut_Params.z + 1.0;
    vec2 place = (vec2(square * wide, 0.0) + at.rg + 0.5) * _Lut_Params.xy;
    return mix(texture(_InternalLut, place).rgb, texture(_InternalLut, place + vec2(wide * _Lut_Params.x, 0.0)).rgb, at.b - square);
}
#endif

vec2 distort(vec2 at) {
#ifdef _DISTORTION
    at = (at - 0.5) * _Distortion_Params2.z + 0.5;
    vec2 way = _Distortion_Params1.zw * (at - 0.5 - _Distortion_Params1.xy * 0.5);
    float far = max(length(way), 1e-5);
    float turned = _Distortion_Params2.w > 0.0
        ? tan(far * _Distortion_Params2.x) / (far * _Distortion_Params2.y)
        : _Distortion_Params2.x * atan(far * _Distortion_Params2.y) / far;
    at += way * (turned - 1.0);
#endif
    return at;
}

vec3 lightAt(vec2 place) {
#ifdef _CHROMATIC_ABERRATION
    vec2 way = (place * 2.0 - 1.0) * dot(place * 2.0 - 1.0, place * 2.0 - 1.0) * _Chroma_Params / -3.0;
    return vec3(texture(_MainTex, distort(place)).r, texture(_MainTex, distort(place + way)).g, texture(_MainTex, distort(place + way * 2.0)).b);
#elif defined(_DISTORTION)
    return texture(_MainTex, distort(place)).rgb;
#else
    ivec2 at = ivec2(place * vec2(textureSize(_MainTex, 0)));
    return texelFetch(_MainTex, at, 0).rgb;
#endif
}

vec3 glowAt(vec2 place) {
#ifdef _CK_BLOOM_HQ
    vec2 t = 0.5 * _SampleScale / vec2(textureSize(_Bloom_Texture, 0));
    return 0.25 * (texture(_Bloom_Texture, place + vec2(-t.x, -t.y)).rgb + texture(_Bloom_Texture, place + vec2(t.x, -t.y)).rgb
        + texture(_Bloom_Texture, place + vec2(-t.x, t.y)).rgb + texture(_Bloom_Texture, place + t).rgb);
#else
    return texture(_Bloom_Texture, place).rgb;
#endif
}

void main() {
    vec3 c = lightAt(vPlace);
#ifdef _CK_BLOOM_LQ
    vec3 glow = glowAt(distort(vPlace)) * _BloomColor;
    c += glow;
#ifdef _BLOOM_LQ_DIRT
    c += glow * texture(_LensDirt_Texture, (vPlace - 0.5) * _LensDirt_Params.xy + 0.5).r * _LensDirt_Params.z;
#endif
#endif
#ifdef NO_TONEMAP
    c = sqrt(clamp(c * _Exposure, 0.0, 1.0));
#else
    c = expose(c);
#endif
    c = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, _Grading.x);
    c = mix(c, c * c * (3.0 - 2.0 * c), _Grading.y);
#ifdef GRADED
    c = grade(c);
#endif
#ifdef VIGNETTE
    vec2 corner = (vPlace - _Vignette_Params2.xy) * _Vignette_Params2.z * vec2(_Vignette_Params1.w, 1.0);
    float open = 1.0 - min(dot(corner, corner), 1.0);
#ifdef CURVED_VIGNETTE
    open = pow(open, _Vignette_Params2.w);
#endif
    c *= mix(_Vignette_Params1.rgb, vec3(1.0), open);
#endif
    oColour = vec4(addNoise(c, gl_FragCoord.xy), max(dot(c, vec3(0.3, 0.59, 0.11)), _Grading.w));
}
#endif
