/*
 * Adds a glow to a camera's picture through a pass that is registered while the component is
 * enabled. Draw renders the selected layers at half size, Blur extracts their bright parts at
 * quarter size and blurs them, and the result is added to the camera's target or the screen. The
 * blurred picture is kept between frames and computed again only if the layers or the blur
 * parameters have changed.
 */
#include "engine/draw/Bloom.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Bloom);

namespace {

constexpr float DOWNSCALE = 4, SOURCE_DOWNSCALE = 2;
constexpr float GAIN = 2.2f;  // compensates for the blur, which spreads a small light over a dark area

// White areas always glow fully, regardless of the threshold. Uses the brightest of the four source pixels, otherwise a
// single window would be averaged with the dark wall around it.
constexpr const char* PICK_SHADER = R"(
uniform vec4 pixel;  // half a pixel, 0..1
uniform float threshold;
float Peak(vec3 light) { return max(light.r, max(light.g, light.b)); }
vec3 Brighter(vec3 a, vec3 b) { return Peak(a) > Peak(b) ? a : b; }
vec4 Shade(vec2 uv, vec4 colour) {
    vec2 other = pixel.xy * vec2(1.0, -1.0);
    vec3 light = Brighter(Brighter(Picture(uv + pixel.xy).rgb, Picture(uv - pixel.xy).rgb),
                          Brighter(Picture(uv + other).rgb, Picture(uv - other).rgb));
    float peak = Peak(light);
    float part = max(peak - threshold, 0.0) / max(1.0 - threshold, 0.05);
    return vec4(light * part / max(peak, 0.001), 1.0);
}
)";

// Nine samples up to the radius, each between two pixels, so that the texture filter averages them.
constexpr const char* BLUR_SHADER = R"(
uniform vec4 stride;  // a quarter of the radius, along one axis
vec4 Shade(vec2 uv, vec4 colour) {
    vec3 light = Picture(uv).rgb * 0.204;
    light += (Picture(uv + stride.xy).rgb + Picture(uv - stride.xy).rgb) * 0.180;
    light += (Picture(uv + stride.xy * 2.0).rgb + Picture(uv - stride.xy * 2.0).rgb) * 0.123;
    light += (Picture(uv + stride.xy * 3.0).rgb + Picture(uv - stride.xy * 3.0).rgb) * 0.066;
    light += (Picture(uv + stride.xy * 4.0).rgb + Picture(uv - stride.xy * 4.0).rgb) * 0.029;
    return vec4(light, 1.0);
}
)";

// Adds small lights fully, but large bright areas only half, so that they don't hide what is below.
constexpr const char* ADD_SHADER = R"(
uniform float intensity;
vec4 Shade(vec2 uv, vec4 colour) {
    vec3 light = Picture(uv).rgb * intensity;
    light /= 1.0 + 1.6 * max(light.r, max(light.g, light.b));
    return vec4(light, 0.0);
}
)";

// Returns the same texture while the size is unchanged, so its content survives until the next
// frame. Draw relies on this when it skips the blur.
std::shared_ptr<RenderTexture> Resized(std::shared_ptr<RenderTexture> old, const char* name, Vec2 size) {
    if (old && old->Size() == size) return old;
    return std::make_shared<RenderTexture>(name, int(size.x), int(size.y), RenderTexture::Format{});
}

// The target and the picture must be different textures, because OpenGL doesn't define the result
// of reading a texture while drawing into it.
void DrawInto(RenderTexture& target, const TexturePtr& picture, Material& material) {
    target.BeginDraw();
    Renderer::DrawPicture(picture, &material);
    target.FinishDraw();
}

}  // namespace

void Bloom::OnEnable() {
    // The static variable registers the shaders once, at the first enabling and before a material
    // names them.
    static const bool areKnown =
        (Material::RegisterShader("bloom_pick", PICK_SHADER), Material::RegisterShader("bloom_blur", BLUR_SHADER),
         Material::RegisterShader("bloom_add", ADD_SHADER), true);
    Camera* camera = areKnown ? Object().Get<Camera>() : nullptr;
    if (!camera) return;
    if (!m_pickMaterial) {
        m_pickMaterial = std::make_shared<Material>("bloom_pick");
        m_blurMaterial = std::make_shared<Material>("bloom_blur");
        m_addMaterial = std::make_shared<Material>("bloom_add");
    }
    camera->AddPass({.m_owner = this,
                     .m_draw = [this](Camera& seeing, const TexturePtr& picture) { Draw(seeing, picture); },
                     .m_describe =
                         [this](Fingerprint& picture) {
                             // Every field that changes the glow must be included here; otherwise
                             // a change to it wouldn't show in the fingerprint.
                             picture.Add(Vec4{f_threshold, f_intensity, f_size, float(i_iterations)});
                             picture.Add(uint64_t(uint32_t(i_layerMask)));
                         },
                     .b_readsPicture = false,
                     .m_glow = [this] { return Camera::Pass::Glow{i_layerMask, Reach()}; }});
}

void Bloom::OnDisable() {
    // The pass holds functions that capture this object, so it mustn't outlast it.
    if (Camera* camera = Object().Get<Camera>()) camera->RemovePasses(this);
}

// The distance that the blur reaches.
float Bloom::Reach() const { return DOWNSCALE * (float(i_iterations) * (f_size + 1) + 2); }

void Bloom::Draw(Camera& camera, const TexturePtr& picture) {
    const Vec2 whole = picture->Size();
    // Rounded up, so that a partial block at the edge still gets a pixel: a width of 1279 gives
    // 320 here and 640 for the source.
    const Vec2 size{std::max(std::ceil(whole.x / DOWNSCALE), 1.0f), std::max(std::ceil(whole.y / DOWNSCALE), 1.0f)};
    const Vec2 source{std::ceil(whole.x / SOURCE_DOWNSCALE), std::ceil(whole.y / SOURCE_DOWNSCALE)};
    m_source = Resized(m_source, "bloom source", source);
    m_bright = Resized(m_bright, "bloom", size);
    m_blurred = Resized(m_blurred, "bloom blurred", size);

    // Intensity is left out because it is applied only when adding, so changing it doesn't require
    // a new blur.
    const Vec4 blur{f_threshold, f_size, float(i_iterations), 0};
    const bool isNew = Renderer::DrawLayers(camera, i_layerMask, *m_source);
    if (isNew || v4_blur != blur) Blur(source, size);
    v4_blur = blur;
    // The steps above may have bound their own textures as targets, so the camera's must be bound
    // again.
    if (camera.Target())
        camera.Target()->BeginDraw();
    else
        Screen::BindPicture();
    m_addMaterial->SetFloat("intensity", f_intensity * GAIN);
    Renderer::DrawPictureParts(m_bright, m_addMaterial.get());
}

void Bloom::Blur(Vec2 source, Vec2 blurred) {
    // The source has about twice the resolution of the target, so the centre of a target pixel is
    // the corner between four source pixels. Half a pixel in each diagonal direction reaches their
    // centres.
    m_pickMaterial->SetVector("pixel", {0.5f / source.x, 0.5f / source.y, 0, 0});
    m_pickMaterial->SetFloat("threshold", f_threshold);
    DrawInto(*m_bright, m_source, *m_pickMaterial);
    // The shader samples up to four strides away, so the default size of 4 gives a stride of one
    // reduced pixel.
    const float reach = f_size / 4;
    // Blurring along x and then y takes 9 samples per pixel twice instead of 81. Each round ends
    // in m_bright, which Draw adds; with no iterations it holds the unblurred bright parts.
    for (int i = 0; i < i_iterations; ++i) {
        m_blurMaterial->SetVector("stride", {reach / blurred.x, 0, 0, 0});
        DrawInto(*m_blurred, m_bright, *m_blurMaterial);
        m_blurMaterial->SetVector("stride", {0, reach / blurred.y, 0, 0});
        DrawInto(*m_bright, m_blurred, *m_blurMaterial);
    }
}

void Bloom::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("threshold", f_threshold);
    binder.Field("intensity", f_intensity);
    binder.Field("size", f_size);
    binder.Field("iterations", i_iterations);
    binder.Field("layers", i_layerMask);
}
