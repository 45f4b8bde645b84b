// Text filled with a picture, for white paper.
uniform sampler2D land;
uniform vec4 part;   // of the picture: centre, width and height

vec4 Shade(vec2 uv, vec4 colour) {
    float coverage = Picture(uv).a * colour.a;
    vec3 shown = texture(land, part.xy + vec2(uv.x - 0.5, 0.5 - uv.y) * part.zw).rgb;
    // At any time of day the letters are much darker than the paper, but never black.
    const float DARK = 0.14, LIGHT = 0.4;
    float light = dot(shown, vec3(0.3, 0.59, 0.11));
    vec3 ink = pow(shown / max(light, 0.02), vec3(2.0)) * mix(DARK, LIGHT, light);
    return vec4(min(ink, 1.0) * coverage, coverage);
}
