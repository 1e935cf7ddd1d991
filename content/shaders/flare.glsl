// Spots of light in the lens: they only add.
#ifdef VERTEX
layout(location = 0) in vec2 aPlace;
layout(location = 1) in vec2 aInTexture;
layout(location = 2) in vec4 aColour;
out vec2 vInTexture;
out vec4 vColour;
void main() {
    vInTexture = aInTexture;
    vColour = aColour;
    gl_Position = vec4(aPlace, 0.0, 1.0);
}
#else
uniform sampler2D _FlareTexture;
in vec2 vInTexture;
in vec4 vColour;
layout(location = 0) out vec4 oColour;
void main() { oColour = vec4(vColour.rgb * vColour.a * texture(_FlareTexture, vInTexture).r, 0.0); }
#endif
