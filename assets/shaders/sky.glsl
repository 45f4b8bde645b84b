// Colours around a centre. "uv" is in screens from the lower left.
uniform sampler2D _tex_gradient;
uniform vec4 _center;
uniform float _asp2, _minus, _multiply, _2D;

vec3 Cover(vec2 uv, vec3 colour) {
    vec2 way = uv - _center.xy;
    float place = ((_asp2 * way.x * way.x + way.y * way.y) - _minus) * _multiply;
#ifdef two_d
    vec3 sky = texture(_tex_gradient, vec2(place, _2D)).rgb;
#else
    vec3 sky = texture(_tex_gradient, vec2(place, 0.5)).rgb;
#endif
    return sky * colour;
}
