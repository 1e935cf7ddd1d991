// One colour, for views that show triangles.
#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
uniform mat4 _ObjectToWorld, _WorldToClip;
void main() { gl_Position = _WorldToClip * (_ObjectToWorld * vec4(aPosition, 1.0)); }
#else
uniform vec4 _LineColour;
layout(location = 0) out vec4 oColour;
void main() { oColour = _LineColour; }
#endif
