// Only depth, seen from the light.
#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;

uniform mat4 _ObjectToWorld, _ShadowWorldToClip;
uniform vec4 _ShadowBias;           // how far a caster is pushed from the light, and how much it shrinks
uniform vec3 _LightDirection;       // towards the light

void main() {
    vec3 at = (_ObjectToWorld * vec4(aPosition, 1.0)).xyz, n = mat3(_ObjectToWorld) * aNormal.xyz;
    at += _LightDirection * _ShadowBias.x + n * (_ShadowBias.y * (1.0 - clamp(dot(n, _LightDirection), 0.0, 1.0)));
    gl_Position = _ShadowWorldToClip * vec4(at, 1.0);
}
#else
void main() {}
#endif
