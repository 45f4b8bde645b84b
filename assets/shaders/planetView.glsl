// Finds what each pixel of a picture shows of the planet, for planet.glsl. A ray from the camera is intersected with the
// sphere, so the edge is round at any size.
//   red, green   place on the map of the planet, without its rotation
//   blue         daylight, from 0 at night to 1
//   alpha        upper 8 of 16 bits: how much of the pixel the planet covers; lower 8 bits: strength of the haze, beyond
//                the edge that of the glow
uniform vec4 eye;         // position relative to the centre of a planet with radius 1; w: size of a pixel there
uniform vec4 right, up;   // from the centre to the edges of the picture
uniform vec4 sun;         // direction of the light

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
    vec3 ray = normalize(right.xyz * world.x + up.xyz * world.y - eye.xyz);
    float along = dot(eye.xyz, ray);
    float beside = max(dot(eye.xyz, eye.xyz) - along * along, 0.0);   // squared distance of the ray from the centre
    float distance = sqrt(beside);
    float covered = clamp((1.0 - distance) / eye.w + 0.5, 0.0, 1.0);

    // Beyond the edge, the nearest place is used.
    vec3 place = (eye.xyz - ray * (along + sqrt(max(1.0 - beside, 0.0)))) / max(distance, 1.0);
    float lit = dot(place, sun.xyz);
    float slope = 1.0 + dot(place, ray);   // 1 at the edge
    float haze = slope * slope * slope * 0.6 * smoothstep(-0.5, 0.3, lit);
    float far = clamp(1.0 - (distance - 1.0) / 0.09, 0.0, 1.0);
    float glow = far * far * 0.6 * (0.35 + 0.65 * clamp(lit * 0.8 + 0.5, 0.0, 1.0));

    float east = Arc(place.x, -place.z) + 0.5;
    float south = 0.5 - Arc(place.y, sqrt(max(1.0 - place.y * place.y, 0.0))) * 2.0;
    float both = floor(covered * 255.0 + 0.5) * 256.0 + floor(mix(glow, haze, covered) * 255.0 + 0.5);
    return vec4(east, south, smoothstep(-0.35, 0.40, lit), both / 65535.0);
}
