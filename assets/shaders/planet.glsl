// The planet, at the places that planetView.glsl has found. The maps of the countries are drawn on top with the same light
// and haze: changes here and there also belong in Sight::Lit in tools/art/world.
//
// The alpha of the ground holds its marks: higher than usual for city lights, lower for ripples on the sea.
uniform sampler2D view;     // see planetView.glsl
uniform sampler2D clouds;   // red: distance from the edge, green: brightness, blue: shadow
uniform vec4 turns;         // rotation of planet and clouds, 1 is a full turn; w: visibility of clouds and ripples
uniform float _uTime;       // seconds

vec4 Shade(vec2 uv, vec4 colour) {
    vec4 spot = texture(view, uv);
    vec2 ground = spot.xy - vec2(turns.x, 0.0);
    vec4 land = texture(picture, ground);
    vec4 cloud = texture(clouds, spot.xy - vec2(turns.y, 0.0));
    float covered = clamp(cloud.x * 3.6 - 1.3, 0.0, 0.95) * turns.w;
    float mark = land.w * 15.9375 - 14.9375;   // -1 to 1, 0 at 239 of 255

    float twinkle = abs(fract(_uTime * 0.143 + ground.x * 41.0 + ground.y * 27.0) - 0.5) * 6.0 - 1.6;
    float ripple = max(-mark, 0.0) * clamp(twinkle, 0.0, 0.5) * turns.w;
    vec3 seen = mix(land.xyz / land.w, vec3(1.0, 1.0, 1.0), ripple);
    seen = seen * (1.0 - 0.22 * turns.w * cloud.z);
    seen = mix(seen, mix(vec3(0.84, 0.91, 0.98), vec3(1.0, 1.0, 1.0), cloud.y), covered);
    seen = seen * mix(vec3(0.40, 0.44, 0.72), vec3(1.05, 1.03, 0.99), spot.z);
    float night = clamp(1.11 - spot.z * 1.95, 0.0, 1.0);
    seen = seen + vec3(1.25, 1.0, 0.52) * (max(mark, 0.0) * night * (1.0 - covered));

    float both = (spot.w * 65535.0 + 0.5) / 256.0;
    float haze = fract(both);
    float clear = floor(both) / 255.0 * (1.0 - haze);
    return vec4(min(seen, 1.0) * clear + vec3(0.82, 0.95, 1.0) * haze, clear + haze) * colour.w;
}
