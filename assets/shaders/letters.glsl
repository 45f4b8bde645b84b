// Text filled with a picture, for white paper.
uniform sampler2D land;
uniform vec4 part;   // of the picture: centre, width and height

// Blurred, mostly sideways: windows, lanterns and red roofs would look like specks of dirt.
vec3 Land(vec2 at) {
    const vec2 STEP = vec2(0.03, 0.014);
    vec3 sum = vec3(0.0);
    for (int x = -2; x <= 2; x++)
        for (int y = -1; y <= 1; y++) sum += texture(land, at + vec2(x, y) * STEP).rgb;
    return sum / 15.0;
}

vec4 Shade(vec2 uv, vec4 colour) {
    float coverage = Picture(uv).a * colour.a;
    vec3 shown = Land(part.xy + vec2(uv.x - 0.5, 0.5 - uv.y) * part.zw);
    // At any time of day the letters are much darker than the paper, but never black.
    const float DARK = 0.14, LIGHT = 0.4;
    float light = max(dot(shown, vec3(0.3, 0.59, 0.11)), 0.02);
    float ink = mix(DARK, LIGHT, light);
    // Strengthens pale colours. Those of a dark picture are strong already, and would glare.
    const float RICHNESS = 3.5;
    float brightest = mix(0.36, 0.55, light);
    vec3 hue = shown / light - 1.0;
    float most = max(max(hue.r, hue.g), max(hue.b, 0.01));
    float richness = min(RICHNESS, max(brightest / ink - 1.0, 0.0) / most);
    return vec4(max(ink * (1.0 + richness * hue), 0.0) * coverage, coverage);
}
