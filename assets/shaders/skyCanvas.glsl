// Two painted skies: the second covers the first beyond a line at "_Pivot". "uv" is in screens from the lower left. A
// picture fills the upper half of the screen and is mirrored below, where it is usually covered by land.
uniform vec4 _Premat, _Pivot;
#ifdef volume
uniform sampler3D _MainTex3D;
uniform float _Val_3D_from, _Val_3D_to;
vec3 From(vec2 at) { return texture(_MainTex3D, vec3(at, _Val_3D_from)).rgb; }
vec3 To(vec2 at) { return texture(_MainTex3D, vec3(at, _Val_3D_to)).rgb; }
#else
uniform sampler2D _MainTexA, _MainTexB;
vec3 From(vec2 at) { return texture(_MainTexA, at).rgb; }
vec3 To(vec2 at) { return texture(_MainTexB, at).rgb; }
#endif

vec3 Cover(vec2 uv, vec3 colour) {
    vec2 way = (uv - _Pivot.xy) * _Premat.xy;
    float share = way.x + way.y + _Premat.z;
#ifdef cos_curve
    share = (1.0 - cos(clamp(share, 0.0, 3.14159265))) / 2.0;
#else
    share = clamp(share, 0.0, 1.0);
#endif
    vec2 at = vec2(uv.x, 1.0 - abs(2.0 * uv.y - 1.0));
    return mix(From(at), To(at), share) * colour;
}
