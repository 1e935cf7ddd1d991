// How far out of focus a place is: 0 is sharp, 1 fully blurred; nearer than the focus it is below 0.
#pragma keywords BOKEH
uniform sampler2D _CameraDepthTexture;
uniform vec4 _DepthParams;              // metres are 1 / (x * depth + y)
uniform vec4 _CoCParams;                // start, end, radius; or focus, largest circle, its limit, height to width

float outOfFocus(vec2 place) {
    float metres = 1.0 / max(texture(_CameraDepthTexture, place).r * _DepthParams.x + _DepthParams.y, 1e-6);
#ifdef BOKEH
    return clamp((1.0 - _CoCParams.x / metres) * _CoCParams.y / _CoCParams.z, -1.0, 1.0);
#else
    return clamp((metres - _CoCParams.x) / max(_CoCParams.y - _CoCParams.x, 0.001), 0.0, 1.0);
#endif
}
