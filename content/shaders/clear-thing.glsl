// The vertex stage of see-through skins. Needs frame.glsl.
#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;
uniform mat4 _ObjectToWorld;
out vec3 vAt, vNormal, vLocal;
void main() {
    vec4 at = _ObjectToWorld * vec4(aPosition, 1.0);
    vAt = at.xyz;
    vLocal = aPosition;
    vNormal = mat3(_ObjectToWorld) * aNormal.xyz;
    gl_Position = _WorldToClip * at;
}
#else
in vec3 vAt, vNormal, vLocal;
uniform vec3 _TeamColour;
uniform float _Strength, _Fade;
layout(location = 0) out vec4 oColour;
#endif
