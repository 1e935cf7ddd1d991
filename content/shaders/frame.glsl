// What every shader may know of the camera, the sun and the sky.
uniform mat4 _WorldToClip, _ClipToWorld;
uniform vec3 _CameraPosition;
uniform vec2 _PictureSize;              // pixels
uniform float _Time;

uniform vec3 _MainLightDirection;       // towards the sun
uniform vec3 _MainLightColour;
uniform vec3 _SkyZenith, _SkyMiddle, _SkyHorizon, _SkyDepth, _SunHaze;
uniform vec3 _SkyLight, _GroundLight;
