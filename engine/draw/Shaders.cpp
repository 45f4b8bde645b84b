#include "engine/draw/Shaders.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

#include <array>
#include <map>

namespace {

constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec4 colourOfCorner;
layout(location = 3) in vec4 blendOfCorner;
layout(location = 4) in vec2 light;  // gamma * 8192, glow * 65535
uniform mat4 toClip;
out vec2 uv;
#ifdef OWN_SHADER
out vec4 colour;
out vec4 blend;
out vec2 gammaAndGlow;
out vec3 world;
#else
out vec4 factor;
out vec3 summand;
#ifdef GAMMA
out vec2 gammaAndAlpha;
#endif
#endif
#ifdef CLIP
uniform vec3 clipX, clipY;
out vec2 clipPlace;
#endif

void main() {
    gl_Position = toClip * vec4(place, 1.0);
    uv = uvOfCorner;
    float glow = light.y / 65535.0;
#ifdef OWN_SHADER
    colour = colourOfCorner;
    blend = blendOfCorner;
    gammaAndGlow = vec2(8192.0 / light.x, glow);
    world = place;
#else
    float alpha = colourOfCorner.a;
    factor = vec4(colourOfCorner.rgb * (1.0 - blendOfCorner.a) * alpha, alpha * (1.0 - glow));
    summand = blendOfCorner.rgb * blendOfCorner.a * alpha;
#ifdef GAMMA
    gammaAndAlpha = vec2(8192.0 / light.x, alpha);
#endif
#endif
#ifdef CLIP
    clipPlace = vec2(dot(clipX, vec3(place.xy, 1.0)), dot(clipY, vec3(place.xy, 1.0)));
#endif
}
)";

constexpr const char* CLIPPING_SHADER = R"(
#ifdef CLIP
in vec2 clipPlace;
#ifdef CLIP_PICTURE
uniform sampler2D clipPicture;
float Clipped() {
    vec2 inside = step(abs(clipPlace), vec2(1.0));
    return texture(clipPicture, clipPlace * vec2(0.5, -0.5) + 0.5).a * inside.x * inside.y;
}
#else
uniform vec2 clipSharpness;
float Clipped() {
    vec2 edge = (1.0 - abs(clipPlace)) * clipSharpness;
    return clamp(min(edge.x, edge.y), 0.0, 1.0);
}
#endif
#endif
)";

// The colour formula of Drawable with premultiplied alpha. Only gamma requires dividing by alpha.
constexpr const char* SPRITE_SHADER = R"(
uniform sampler2D picture;
in vec2 uv;
in vec4 factor;
in vec3 summand;
#ifdef GAMMA
in vec2 gammaAndAlpha;
#endif
out vec4 result;

void main() {
    vec4 pixel = texture(picture, uv);
    vec4 shaded = pixel * factor;
    shaded.rgb += pixel.a * summand;
#ifdef GAMMA
    float alpha = max(pixel.a * gammaAndAlpha.y, 0.0001);
    shaded.rgb = pow(shaded.rgb / alpha, vec3(gammaAndAlpha.x)) * alpha;
#endif
#ifdef CLIP
    shaded *= Clipped();
#endif
    result = shaded;
}
)";

constexpr const char* MATERIAL_SHADER_BEGIN = R"(
uniform sampler2D picture;
in vec2 uv;
in vec4 colour;
in vec4 blend;
in vec2 gammaAndGlow;
in vec3 world;
out vec4 result;

vec4 Picture(vec2 at) { return texture(picture, at); }

vec4 Tint(vec4 pixel) {
    float alpha = max(pixel.a, 0.0001);
    vec3 straight = mix(pixel.rgb / alpha * colour.rgb, blend.rgb, blend.a);
    alpha = pixel.a * colour.a;
    return vec4(pow(straight, vec3(gammaAndGlow.x)) * alpha, alpha);
}
#line 1
)";

constexpr std::string_view COVER_SIGNATURE = "vec3 Cover(";
constexpr const char* SHADE_BY_COVER = R"(
vec4 Shade(vec2 uv, vec4 colour) { return vec4(Cover(uv, colour.rgb), 1.0) * colour.a; }
)";

constexpr const char* MATERIAL_SHADER_END = R"(
void main() {
    vec4 shaded = Shade(uv, colour);
    shaded.a *= 1.0 - gammaAndGlow.y;
#ifdef CLIP
    shaded *= Clipped();
#endif
    result = shaded;
}
)";

struct ShaderCache {
    std::map<std::string, std::unique_ptr<ShaderProgram>> d_programs;  // by source and switches
    std::map<std::string, std::string> d_sources;
    std::array<std::unique_ptr<ShaderProgram>, Shaders::FEATURE_SETS> l_sprite;
};
ShaderCache& GetCache() {
    static auto* cache = new ShaderCache();
    return *cache;
}

std::string Defines(int features) {
    std::string text = "#version 140\n#extension GL_ARB_explicit_attrib_location : require\n";
    if (features & Shaders::Gamma) text += "#define GAMMA\n";
    if (features & (Shaders::Clip | Shaders::ClipPicture)) text += "#define CLIP\n";
    if (features & Shaders::ClipPicture) text += "#define CLIP_PICTURE\n";
    return text;
}

// Registered shaders take precedence over files.
const std::string& SourceOf(const std::string& name) {
    auto& sources = GetCache().d_sources;
    auto found = sources.find(name);
    if (found != sources.end()) return found->second;
    const auto path = Resources::FindFile("shaders/" + name + ".glsl");
    Ensure(path.has_value(), "draw: shader '{}' not found", name);
    return sources[name] = path ? Files::Read(*path).value_or("") : "";
}

unsigned Compile(const std::string& name, GLenum kind, const std::string& source) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    std::array<char, 1024> problem{};
    glGetShaderInfoLog(shader, problem.size(), nullptr, problem.data());
    Log::Error("draw: shader '{}': {}", name, problem.data());
    glDeleteShader(shader);
    return 0;
}

}  // namespace

ShaderProgram::ShaderProgram(const std::string& name, const std::string& vertex, const std::string& fragment) {
    const unsigned parts[2] = {Compile(name, GL_VERTEX_SHADER, vertex), Compile(name, GL_FRAGMENT_SHADER, fragment)};
    if (!parts[0] || !parts[1]) return;
    const unsigned program = glCreateProgram();
    for (const unsigned part : parts) {
        glAttachShader(program, part);
        glDeleteShader(part);  // deleted together with the program
    }
    glLinkProgram(program);
    GLint isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (!Ensure(isGood, "draw: shader '{}' can't be linked", name)) {
        glDeleteProgram(program);
        return;
    }
    i_handle = program;
    i_toClip = Find("toClip");
    i_clipX = Find("clipX");
    i_clipY = Find("clipY");
    i_clipSharpness = Find("clipSharpness");
    Use();
    glUniform1i(Find("picture"), 0);
    glUniform1i(Find("clipPicture"), 1);
}

ShaderProgram::~ShaderProgram() {
    if (i_handle && Window::IsOpen()) glDeleteProgram(i_handle);
}

void ShaderProgram::Use() const { glUseProgram(i_handle); }

int ShaderProgram::Find(const std::string& uniform) {
    const auto found = d_uniformLocations.find(uniform);
    if (found != d_uniformLocations.end()) return found->second;
    return d_uniformLocations[uniform] = glGetUniformLocation(i_handle, uniform.c_str());
}

ShaderProgram& Shaders::Get(Material* material, int features) {
    if (material && !material->IsPlain()) {
        ShaderProgram*& known = material->l_programs[static_cast<size_t>(features)];
        if (!known || material->i_shaderGeneration != i_generation) {
            if (material->i_shaderGeneration != i_generation) material->l_programs = {};
            material->i_shaderGeneration = i_generation;
            known = &FindOwn(*material, features);
        }
        if (known->IsGood()) return *known;
    }
    std::unique_ptr<ShaderProgram>& sprite = GetCache().l_sprite[static_cast<size_t>(features)];
    if (!sprite) {
        const std::string defines = Defines(features);
        sprite = std::make_unique<ShaderProgram>("sprite", defines + VERTEX_SHADER,
                                                 defines + CLIPPING_SHADER + SPRITE_SHADER);
    }
    return *sprite;
}

ShaderProgram& Shaders::FindOwn(const Material& material, int features) {
    std::string defines = Defines(features & ~Gamma) + "#define OWN_SHADER\n";
    for (const auto& [name, isOn] : material.d_switches) defines += "#define " + name + " 1\n";
    std::unique_ptr<ShaderProgram>& program = GetCache().d_programs[material.s_shader + defines];
    if (!program) {
        const std::string own = SourceOf(material.s_shader) + (material.IsOpaque() ? SHADE_BY_COVER : "");
        program = std::make_unique<ShaderProgram>(
            material.s_shader, defines + VERTEX_SHADER,
            defines + CLIPPING_SHADER + MATERIAL_SHADER_BEGIN + own + MATERIAL_SHADER_END);
    }
    return *program;
}

void Shaders::Apply(Material& material, ShaderProgram& program) {
    int unit = FIRST_MATERIAL_UNIT;
    for (const auto& [name, value] : material.d_values) {
        const int place = program.Find(name);
        if (place < 0) continue;
        if (const float* number = std::get_if<float>(&value)) {
            glUniform1f(place, *number);
        } else if (const Vec4* vector = std::get_if<Vec4>(&value)) {
            glUniform4f(place, vector->x, vector->y, vector->z, vector->w);
        } else if (const Colour* colour = std::get_if<Colour>(&value)) {
            glUniform4f(place, colour->r, colour->g, colour->b, colour->a);
        } else if (const TexturePtr* texture = std::get_if<TexturePtr>(&value)) {
            // Before binding, because Handle() may upload the texture
            glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
            Texture& shown = *texture ? **texture : *Texture::White();
            const unsigned handle = shown.Handle();
            const bool isVolume = dynamic_cast<const VolumeTexture*>(&shown) != nullptr;
            glBindTexture(isVolume ? GL_TEXTURE_3D : GL_TEXTURE_2D, handle);
            glUniform1i(place, unit++);
        }
    }
    glActiveTexture(GL_TEXTURE0);
}

void Shaders::Register(std::string name, std::string source) {
    GetCache().d_sources[std::move(name)] = std::move(source);
}

void Shaders::Shutdown() {
    ShaderCache& cache = GetCache();
    cache.d_programs.clear();
    for (auto& program : cache.l_sprite) program.reset();
    ++i_generation;
}

// --- material parameters

void Material::SetShader(std::string shader) {
    if (s_shader == shader) return;
    s_shader = std::move(shader);
    i_contentStamp = Fingerprint::NewStamp();
    l_programs = {};
}

void Material::SetSwitch(const std::string& name, bool on) {
    if (GetSwitch(name) == on) return;
    if (on)
        d_switches[name] = true;
    else
        d_switches.erase(name);
    i_contentStamp = Fingerprint::NewStamp();
    l_programs = {};
}

bool Material::IsOpaque() const { return SourceOf(s_shader).find(COVER_SIGNATURE) != std::string::npos; }

void Material::Set(const std::string& name, Value value) {
    const auto [found, isNew] = d_values.try_emplace(name, value);
    if (!isNew && found->second == value) return;
    found->second = std::move(value);
    i_contentStamp = Fingerprint::NewStamp();
}

void Material::Describe(Fingerprint& picture) const {
    picture.Add(i_contentStamp);
    for (const auto& [name, value] : d_values) {
        const TexturePtr* texture = std::get_if<TexturePtr>(&value);
        if (texture && *texture) (*texture)->Describe(picture);
    }
}

void Material::RegisterShader(std::string name, std::string source) {
    Shaders::Register(std::move(name), std::move(source));
}
