// What the projector of the level casts on a point: 1 changes nothing. Needs frame.glsl.
#pragma keywords _CKPROJECTOR_SHADOW _CKPROJECTOR_LIGHT
#if defined(_CKPROJECTOR_SHADOW) || defined(_CKPROJECTOR_LIGHT)
#define HAS_PROJECTOR
uniform sampler2D _CKProjectorTex;
uniform mat4 _CKProjectorMatrix;
uniform vec4 _CKProjectorColor;
uniform vec3 _CKProjectorForward;

vec3 projected(vec3 at, vec3 normal) {
    vec4 p = _CKProjectorMatrix * vec4(at, 1.0);
    vec3 place = p.xyz / p.w;
    bool isInside = max(max(abs(place.x), abs(place.y)), abs(place.z)) < 1.0 && dot(normal, _CKProjectorForward) < 0.0;
    float bright = texture(_CKProjectorTex, place.xy * 0.5 + 0.5).r;
#ifdef _CKPROJECTOR_LIGHT
    return isInside ? vec3(1.0) + _CKProjectorColor.rgb * bright : vec3(1.0);
#else
    return isInside ? mix(vec3(1.0), _CKProjectorColor.rgb, (1.0 - bright) * _CKProjectorColor.a) : vec3(1.0);
#endif
}
#endif
