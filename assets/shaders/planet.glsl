// The planet on a square: for each pixel, a ray from the camera is intersected with the sphere, so the edge is round at
// any size. The maps of the countries are drawn on top with the same light and haze: changes here also belong in
// Sight::Lit in tools/art/world.
uniform sampler2D sky;    // red: height of clouds, green: city lights, blue: ripples
uniform vec4 eye;         // position relative to the centre of a planet with radius 1; w: size of a pixel there
uniform vec4 sun;         // direction of the light
uniform vec4 turns;       // rotation of planet and clouds, 1 is a full turn; w: visibility of the sky
uniform float _uTime;     // seconds

float Arc(float y, float x) {   // atan(y, x) as a fraction of a full turn, accurate to a thousandth of a degree
    float a = min(abs(x), abs(y)) / max(max(abs(x), abs(y)), 0.000001);
    float q = a * a;
    float r = (((((-0.01172120 * q + 0.05265332) * q - 0.11643287) * q + 0.19354346) * q - 0.33262347) * q
        + 0.99997726) * a * 0.15915494;
    r = abs(y) > abs(x) ? 0.25 - r : r;
    r = x < 0.0 ? 0.5 - r : r;
    return y < 0.0 ? -r : r;
}

vec4 Shade(vec2 uv, vec4 colour) {
    vec3 from = vec3(eye.x, eye.y, eye.z);
    vec3 light = vec3(sun.x, sun.y, sun.z);
    vec3 ray = normalize(world - from);
    float along = dot(from, ray);
    float beside = max(dot(from, from) - along * along, 0.0);     // squared distance of the ray from the centre
    float inside = clamp((1.0 - sqrt(beside)) / eye.w + 0.5, 0.0, 1.0);

    // Outside the planet: a soft glow, strongest towards the light.
    float far = clamp(1.0 - (sqrt(beside) - 1.0) / 0.09, 0.0, 1.0);
    float shine = far * far * 0.6 * (0.35 + 0.65 * clamp(dot(normalize(from - ray * along), light) * 0.8 + 0.5, 0.0, 1.0));
    vec4 halo = vec4(0.85 * shine, 0.96 * shine, shine, shine);
    if (inside <= 0.0) return halo * colour.w;

    vec3 place = from - ray * (along + sqrt(max(1.0 - beside, 0.0)));
    float lit = dot(place, light);
    float east = Arc(place.x, -place.z);
    float down = 0.25 - Arc(place.y, sqrt(max(1.0 - place.y * place.y, 0.0)));
    vec2 ground = vec2(east - turns.x + 0.5, down * 2.0);
    vec2 cloud = vec2(east - turns.y + 0.5, down * 2.0);

    vec4 land = texture(picture, ground);
    vec4 marks = texture(sky, ground);
    float puff = texture(sky, cloud).x * turns.w;
    float shadow = texture(sky, cloud - vec2(0.005, 0.009)).x * turns.w;
    float covered = smoothstep(0.07, 0.25, puff);

    vec3 seen = vec3(land.x, land.y, land.z);
    float wave = marks.z * turns.w * smoothstep(0.1, 0.9, sin(_uTime * 0.9 + ground.x * 260.0 + ground.y * 170.0));
    seen = mix(seen, vec3(1.0, 1.0, 1.0), wave * 0.5);
    seen = seen * (1.0 - 0.22 * smoothstep(0.05, 0.5, shadow));
    // Clouds are shaded like round objects: bright towards the light, slightly blue at the bottom.
    float foot = clamp(0.5 + (shadow - puff) * 0.9, 0.0, 1.0);
    seen = mix(seen, mix(vec3(1.0, 1.0, 1.0), vec3(0.84, 0.91, 0.98), foot), covered * 0.95);

    float day = smoothstep(-0.35, 0.40, lit);
    seen = seen * mix(vec3(0.40, 0.44, 0.72), vec3(1.05, 1.03, 0.99), day);
    seen = seen + vec3(1.0, 0.80, 0.42) * (marks.y * smoothstep(0.10, -0.25, lit) * 1.25 * (1.0 - covered));
    float flat_ = 1.0 + dot(place, ray);                   // 1 at the edge
    seen = mix(seen, vec3(0.80, 0.94, 1.0), flat_ * flat_ * flat_ * 0.6 * smoothstep(-0.5, 0.3, lit));

    vec3 sum = clamp(seen, 0.0, 1.0) * inside;
    return (vec4(sum.x, sum.y, sum.z, inside) + halo * (1.0 - inside)) * colour.w;
}
