// Radial blur for a zoom: it increases from the centre, which stays sharp, to the edges.
uniform float _Scale_X, _Scale_Y;
uniform vec4 _Resolution;   // pixels

vec4 Shade(vec2 uv, vec4 colour) {
    vec2 out_ = (uv - 0.5) * 2.0;
    vec2 stride = out_ * dot(out_, out_) * vec2(_Scale_X, _Scale_Y) * 0.045;
    // A distance of less than half a pixel between the samples has no visible effect.
    if (dot(abs(stride) * _Resolution.xy, vec2(1.0)) < 0.5) return Picture(uv);
    return (Picture(uv) + Picture(uv - stride) + Picture(uv - stride * 2.0) + Picture(uv - stride * 3.0)
        + Picture(uv - stride * 4.0)) * 0.2;
}
