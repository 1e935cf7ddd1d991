// Blends along an edge, never across it.
vec3 smoothEdge(sampler2D picture, ivec2 at, vec3 centre) {
    ivec2 last = textureSize(picture, 0) - 1;
    vec3 n = texelFetch(picture, min(at + ivec2(0, 1), last), 0).rgb, s = texelFetch(picture, max(at - ivec2(0, 1), ivec2(0)), 0).rgb;
    vec3 e = texelFetch(picture, min(at + ivec2(1, 0), last), 0).rgb, w = texelFetch(picture, max(at - ivec2(1, 0), ivec2(0)), 0).rgb;
    vec2 d = vec2(s.g - n.g, e.g - w.g);
    d *= d;
    float sum = d.x + d.y;
    vec3 along = ((e + w) * d.x + (n + s) * d.y) * 0.5 / (sum + 1e-6);
    return mix(centre, along, 0.7 * smoothstep(0.002, 0.02, sum / (centre.g * centre.g + 0.2)));
}
