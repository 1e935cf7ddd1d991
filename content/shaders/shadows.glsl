// How much of the sun reaches a point: 1 is all of it.
#pragma keywords LEVEL_SHADOWS MAIN_LIGHT_SHADOWS SHADOW_CASCADES FOUR_CASCADES SOFT_SHADOWS _HQ_SHADOWS

uniform sampler2DShadow _LevelShadowmapTexture;
uniform mat4 _WorldToLevelShadow;

uniform sampler2DShadow _MainLightShadowmapTexture;
uniform mat4 _MainLightWorldToShadow[5];
uniform vec4 _MainLightShadowParams;            // strength, 1 for soft
uniform vec4 _MainLightShadowmapSize;           // 1 / width, 1 / height, width, height
uniform vec4 _CascadeShadowSplitSpheres0, _CascadeShadowSplitSpheres1, _CascadeShadowSplitSpheres2, _CascadeShadowSplitSpheres3;
uniform vec4 _CascadeShadowSplitSphereRadii;    // squared

#ifdef MAIN_LIGHT_SHADOWS
// The place in the shadow map. A list of matrices read by a computed number is slow where the processor draws: hence the questions.
vec3 placeInMap(vec3 at) {
    vec4 p = vec4(at, 1.0);
#ifdef SHADOW_CASCADES
    vec3 a = at - _CascadeShadowSplitSpheres0.xyz, b = at - _CascadeShadowSplitSpheres1.xyz;
    if (dot(a, a) < _CascadeShadowSplitSphereRadii.x) return (_MainLightWorldToShadow[0] * p).xyz;
    if (dot(b, b) < _CascadeShadowSplitSphereRadii.y) return (_MainLightWorldToShadow[1] * p).xyz;
#ifdef FOUR_CASCADES
    vec3 c = at - _CascadeShadowSplitSpheres2.xyz, d = at - _CascadeShadowSplitSpheres3.xyz;
    if (dot(c, c) < _CascadeShadowSplitSphereRadii.z) return (_MainLightWorldToShadow[2] * p).xyz;
    if (dot(d, d) < _CascadeShadowSplitSphereRadii.w) return (_MainLightWorldToShadow[3] * p).xyz;
#endif
    return vec3(0.0);
#else
    return (_MainLightWorldToShadow[0] * p).xyz;
#endif
}

float movingShadow(vec3 at) {
    vec3 p = placeInMap(at);
#ifdef _HQ_SHADOWS
    vec2 t = _MainLightShadowmapSize.xy;
    float lit = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            lit += texture(_MainLightShadowmapTexture, p + vec3(vec2(x, y) * t * 1.2, 0.0)) * (x == 0 ? 2.0 : 1.0) * (y == 0 ? 2.0 : 1.0);
    lit /= 16.0;
#elif defined(SOFT_SHADOWS)
    vec2 t = _MainLightShadowmapSize.xy * 1.5;
    float lit = (texture(_MainLightShadowmapTexture, p + vec3(0.0, t.y, 0.0))
        + texture(_MainLightShadowmapTexture, p + vec3(-0.87 * t.x, -0.5 * t.y, 0.0))
        + texture(_MainLightShadowmapTexture, p + vec3(0.87 * t.x, -0.5 * t.y, 0.0))) / 3.0;
#else
    float lit = texture(_MainLightShadowmapTexture, p);
#endif
    vec2 edge = abs(p.xy - 0.5);
    return max(edge.x, edge.y) > 0.495 ? 1.0 : lit;
}
#endif

float sunAt(vec3 at, vec3 normal) {
    float lit = 1.0;
    vec3 lifted = at + normal * 0.05;
#ifdef LEVEL_SHADOWS
    vec3 p = (_WorldToLevelShadow * vec4(lifted, 1.0)).xyz;
    lit = texture(_LevelShadowmapTexture, p - vec3(0.0, 0.0, 0.0006));
#endif
#ifdef MAIN_LIGHT_SHADOWS
    lit *= 1.0 - (1.0 - movingShadow(lifted)) * _MainLightShadowParams.x;
#endif
    return lit;
}
