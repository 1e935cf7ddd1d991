// How much light from around still reaches a point in the boxes of things that move. Needs mesh.glsl.
#pragma keywords AO_VOLUMES
#ifdef AO_VOLUMES
uniform float _AONumSphereVolumes;
uniform vec4 _AOSphereVolumePositions[8], _AOSphereVolumeExtents[8];

float openInVolumes(vec3 at) {
    float open = 1.0;
    for (int i = 0; i < int(_AONumSphereVolumes); i++) {
        vec3 far = (at - _AOSphereVolumePositions[i].xyz) / _AOSphereVolumeExtents[i].xyz;
        float inside = clamp(1.0 - dot(far, far), 0.0, 1.0);
        open *= 1.0 - 0.75 * inside * (2.0 - inside);
    }
    return open;
}
#endif
