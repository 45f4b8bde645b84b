#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Texture.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

class Material;
using MaterialPtr = std::shared_ptr<Material>;

// A shader and its parameters. Drawables without a material use the built-in sprite shader, which is the fastest and
// supports the colour formula of Drawable; use materials only for other effects.
//
// Shaders are files "shaders/NAME.glsl" or registered in code. They define one function:
//   vec4 Shade(vec2 uv, vec4 colour)    // premultiplied result
//   vec3 Cover(vec2 uv, vec3 colour)    // alternatively: fully opaque, so what is behind needn't be painted
// and can use `uniform sampler2D picture`, the helpers Picture(uv) and Tint(premultiplied), and `world`, the pixel's
// world position. Parameters are uniforms of the same name; switches are #defines.
class Material {
public:
    explicit Material(std::string shader) : s_shader(std::move(shader)) {}

    const std::string& Shader() const { return s_shader; }
    void SetShader(std::string shader);

    void SetFloat(const std::string& name, float value) { Set(name, value); }
    void SetVector(const std::string& name, Vec4 value) { Set(name, value); }
    void SetColour(const std::string& name, Colour value) { Set(name, value); }
    void SetTexture(const std::string& name, TexturePtr value) { Set(name, std::move(value)); }
    void SetSwitch(const std::string& name, bool on);

    float GetFloat(const std::string& name) const { return Read<float>(name); }
    Vec4 GetVector(const std::string& name) const { return Read<Vec4>(name); }
    Colour GetColour(const std::string& name) const { return Read<Colour>(name); }
    TexturePtr GetTexture(const std::string& name) const { return Read<TexturePtr>(name); }
    bool GetSwitch(const std::string& name) const { return d_switches.count(name) > 0; }
    bool Has(const std::string& name) const { return d_values.count(name) > 0; }

    // The built-in sprite shader.
    bool IsPlain() const { return s_shader == "sprite"; }
    // True if it is opaque wherever its drawable's alpha is 1.
    bool IsOpaque() const;

    // Adds everything that affects its appearance to the fingerprint.
    void Describe(Fingerprint& picture) const;

    MaterialPtr Copy() const { return std::make_shared<Material>(*this); }

    // Registers a shader that has no file.
    static void RegisterShader(std::string name, std::string source);

private:
    friend class Shaders;
    using Value = std::variant<float, Vec4, Colour, TexturePtr>;

    void Set(const std::string& name, Value value);
    template <class T>
    T Read(const std::string& name) const {
        const auto found = d_values.find(name);
        const T* value = found == d_values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : T{};
    }

    std::string s_shader;
    uint64_t i_contentStamp = Fingerprint::NewStamp();  // shared by copies until one of them changes
    std::map<std::string, Value> d_values;
    std::map<std::string, bool> d_switches;            // enabled ones
    std::array<class ShaderProgram*, 8> l_programs{};  // cached when first drawn, by features of the batch
    uint32_t i_shaderGeneration = 0;                   // Shaders' shutdown count when the programs were cached
};
