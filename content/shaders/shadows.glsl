// How much of the sun reaches a point: 1 is all of it.
#pragma keywords LEVEL_SHADOWS MAIN_LIGHT_SHADOWS SHADOW_CASCADES SOFT_SHADOWS _HQ_SHADOWS

uniform sampler2DShadow _LevelShadowmapTexture;
uniform mat4 _WorldToLevelShadow;

uniform sampler2DShadow _MainLightShadowmapTexture;
uniform mat4 _MainLightWorldToShadow[5];
uniform vec4 _MainLightShadowParams;            // strength, 1 for soft
uniform vec4 _MainLightShadowmapSize;           // 1 / width, 1 / height, width, height
uniform vec4 _CascadeShadowSplitSpheres0, _CascadeShadowSplitSpheres1, _CascadeShadowSplitSpheres2, _CascadeShadowSplitSpheres3;
uniform vec4 _CascadeShadowSplitSphereRadii;    // squared

#ifdef MAIN_LIGHT_SHADOWS
int cascadeAt(vec3 at) {
#ifdef SHADOW_CASCADES
    vec3 a = at - _CascadeShadowSplitSpheres0.xyz, b = at - _CascadeShadowSplitSpheres1.xyz;
    vec3 c = at - _CascadeShadowSplitSpheres2.xyz, d = at - _CascadeShadowSplitSpheres3.xyz;
    vec4 inside = vec4(lessThan(vec4(dot(a, a), dot(b, b), dot(c, c), dot(d, d)), _CascadeShadowSplitSphereRadii));
    return inside.x > 0.0 ? 0 : inside.y > 0.0 ? 1 : inside.z > 0.0 ? 2 : inside.w > 0.0 ? 3 : 4;
#else
    return 0;
#endif
}

float movingShadow(vec3 at) {
    vec3 p = (_MainLightWorldToShadow[cascadeAt(at)] * vec4(at, 1.0)).xyz;
#ifndef SHADOW_CASCADES
    vec2 edge = abs(p.xy - 0.5);
    if (max(edge.x, edge.y) > 0.495) return 1.0;
#endif
#ifdef _HQ_SHADOWS
    vec2 t = _MainLightShadowmapSize.xy;
    float lit = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            lit += texture(_MainLightShadowmapTexture, p + vec3(vec2(x, y) * t * 1.2, 0.0)) * (x == 0 ? 2.0 : 1.0) * (y == 0 ? 2.0 : 1.0);
    return lit / 16.0;
#elif defined(SOFT_SHADOWS)
    vec2 t = _MainLightShadowmapSize.xy * 1.15;
    return (texture(_MainLightShadowmapTexture, p + vec3(0.0, t.y, 0.0))
        + texture(_MainLightShadowmapTexture, p + vec3(-0.87 * t.x, -0.5 * t.y, 0.0))
        + texture(_MainLightShadowmapTexture, p + vec3(0.87 * t.x, -0.5 * t.y, 0.0))) / 3.0;
#else
    return texture(_MainLightShadowmapTexture, p);
#endif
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
