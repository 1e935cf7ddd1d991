// The sky in a direction, and how the air veils what is far. Needs frame.glsl.
#pragma keywords CLANKERS_FOG SECONDARY_FOG VERTICAL_FOG

uniform vec4 _FogPrimaryColor, _FogSecondaryColor;
uniform vec4 _FogParams;                // start and length of the first fog, then of the second
uniform vec2 _FogDensity;               // of both: how fast it grows a metre, so that little but fog is left where it ends
uniform vec4 _VerticalFogParams;        // above the first height the air is clear, below the second one it is thick
uniform vec4 _VerticalFogColor;

vec3 sky(vec3 direction) {
    float up = clamp(direction.y, 0.0, 1.0);
    float toSun = max(dot(direction, _MainLightDirection), 0.0), t2 = toSun * toSun, t8 = t2 * t2 * t2 * t2;
    vec3 colour = mix(mix(_SkyHorizon, _SkyMiddle, smoothstep(0.0, 0.22, up)), _SkyZenith, smoothstep(0.08, 0.75, up));
    colour += _SunHaze * (t2 * 0.12 + t8 * t8 * 0.4);
    return mix(colour, _SkyDepth, smoothstep(0.0, -0.3, direction.y));
}

float veil(float distance, float start, float density) { return 1.0 - exp2(-max(distance - start, 0.0) * density); }

// `nearer` lets the fog of a thing begin before that of others.
vec3 fog(vec3 colour, vec3 at, float nearer) {
#ifdef CLANKERS_FOG
    vec3 way = at - _CameraPosition;
    float distance = length(way), toSun = dot(way, _MainLightDirection) / distance * 0.5 + 0.5;
    vec3 haze = mix(_FogPrimaryColor.rgb, _SunHaze, toSun * toSun * toSun);
    colour = mix(colour, haze, veil(distance + nearer, _FogParams.x, _FogDensity.x) * _FogPrimaryColor.a);
#ifdef SECONDARY_FOG
    colour = mix(colour, _FogSecondaryColor.rgb, veil(distance + nearer, _FogParams.z, _FogDensity.y) * _FogSecondaryColor.a);
#endif
#endif
#ifdef VERTICAL_FOG
    float deep = _VerticalFogParams.x - _VerticalFogParams.y;
    float thick = deep > 0.0 ? clamp((_VerticalFogParams.x - at.y) / deep, 0.0, 1.0) : 0.0;
    colour = mix(colour, _VerticalFogColor.rgb, thick * thick);
#endif
    return colour;
}
