// How much of the sun reaches a point: 1 is all of it. Needs frame.glsl and mesh.glsl.
#pragma keywords LEVEL_SHADOWS MAIN_LIGHT_SHADOWS SHADOW_CASCADES FOUR_CASCADES SOFT_SHADOWS _HQ_SHADOWS

uniform sampler2DShadow _LevelShadowmapTexture;

uniform sampler2DShadow _MainLightShadowmapTexture;
uniform mat4 _MainLightWorldToShadow[5];
uniform vec4 _MainLightShadowParams;            // strength, 1 for soft
uniform vec4 _MainLightShadowFade;              // so much is left at the camera, and so much goes by the square of the distance
uniform vec4 _MainLightShadowmapSize;           // 1 / width, 1 / height, width, height
uniform vec4 _CascadeShadowSplitSpheres0, _CascadeShadowSplitSpheres1, _CascadeShadowSplitSpheres2, _CascadeShadowSplitSpheres3;
uniform vec4 _CascadeShadowSplitSphereRadii;    // squared

// A smooth curve over four texels in each direction: texels never show, however near they are. The map itself blends two
// neighbours wherever it is read between them, so four readings are enough for all sixteen.
float soft(sampler2DShadow map, vec3 p, vec4 size) {
    vec2 at = p.xy * size.zw - 0.5, f = fract(at), g = 1.0 - f, f2 = f * f, g2 = g * g;
    vec2 b = (f2 * f * 3.0 - f2 * 6.0 + 4.0) / 6.0, c = (g2 * g * 3.0 - g2 * 6.0 + 4.0) / 6.0;
    vec2 low = g2 * g / 6.0 + b, high = 1.0 - low;
    vec2 from = (at - f - 0.5 + b / low) * size.xy, to = (at - f + 2.5 - c / high) * size.xy;
    return low.y * (low.x * texture(map, vec3(from, p.z)) + high.x * texture(map, vec3(to.x, from.y, p.z)))
        + high.y * (low.x * texture(map, vec3(from.x, to.y, p.z)) + high.x * texture(map, vec3(to, p.z)));
}

#ifdef _HQ_SHADOWS
// The same over six texels: each weight is the mean of three of those above.
float softest(sampler2DShadow map, vec3 p, vec4 size) {
    vec2 at = p.xy * size.zw - 0.5, f = fract(at), g = 1.0 - f, f2 = f * f, g2 = g * g;
    vec2 a = g2 * g / 18.0, b = (f2 * f * 3.0 - f2 * 6.0 + 4.0) / 18.0, c = (g2 * g * 3.0 - g2 * 6.0 + 4.0) / 18.0, d = f2 * f / 18.0;
    vec2 low = a * 2.0 + b, middle = a + b * 2.0 + c * 2.0 + d, high = c + d * 2.0;
    vec2 from = at - f - 1.5 + (a + b) / low, through = at - f + 0.5 + (b + c + d) / middle, to = at - f + 2.5 + d / high;
    vec3 x = vec3(from.x, through.x, to.x) * size.x, y = vec3(from.y, through.y, to.y) * size.y;
    vec3 wide = vec3(low.x, middle.x, high.x), deep = vec3(low.y, middle.y, high.y);
    float lit = 0.0;
    for (int i = 0; i < 3; i++)
        lit += deep[i] * dot(wide, vec3(texture(map, vec3(x.x, y[i], p.z)), texture(map, vec3(x.y, y[i], p.z)), texture(map, vec3(x.z, y[i], p.z))));
    return lit;
}
#endif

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
    float lit = softest(_MainLightShadowmapTexture, p, _MainLightShadowmapSize);
#elif defined(SOFT_SHADOWS)
    float lit = soft(_MainLightShadowmapTexture, p, _MainLightShadowmapSize);
#else
    float lit = texture(_MainLightShadowmapTexture, p);
#endif
    vec3 way = at - _CameraPosition;
    float seen = clamp(_MainLightShadowFade.x - dot(way, way) * _MainLightShadowFade.y, 0.0, 1.0);
    return 1.0 - (1.0 - lit) * seen * _MainLightShadowParams.x;
}
#endif

float sunAt(vec3 at, vec3 normal) {
    float lit = 1.0;
#ifdef LEVEL_SHADOWS
#ifdef SOFT_SHADOWS
    vec2 size = vec2(textureSize(_LevelShadowmapTexture, 0));
    lit = soft(_LevelShadowmapTexture, vLevelShadow, vec4(1.0 / size, size));
#else
    lit = texture(_LevelShadowmapTexture, vLevelShadow);
#endif
#endif
#ifdef MAIN_LIGHT_SHADOWS
    lit *= movingShadow(at + normal * 0.05);
#endif
    return lit;
}
