// White letters show a picture through themselves, their outline keeps its colour. Letters lie in the lower half of
// a text's texture, below their outline.
uniform sampler2D land;
uniform vec4 part;   // of the picture: its middle, width and height

vec4 Shade(vec2 uv, vec4 colour) {
    vec4 letter = Picture(uv);
    vec2 place = part.xy + vec2(uv.x - 0.5, 1.5 - 2.0 * uv.y) * part.zw;
    vec3 rich = pow(texture(land, place).rgb, vec3(1.7)) * 0.94;  // pale lands would be lost on white paper
    vec3 shown = mix(colour.rgb, rich, step(0.99, colour.r));
    return vec4(shown * letter.a, letter.a) * colour.a;
}
