#pragma once

#include "engine/draw/Material.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

// A compiled shader program: a shader with its switches and the required features.
class ShaderProgram {
public:
    ShaderProgram(const std::string& name, const std::string& vertex, const std::string& fragment);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;
    ShaderProgram& operator=(const ShaderProgram&) = delete;

    bool IsGood() const { return i_handle != 0; }
    void Use() const;
    int Find(const std::string& uniform);  // -1 if the shader has no such uniform

    int i_toClip = -1, i_clipX = -1, i_clipY = -1, i_clipSharpness = -1;

private:
    unsigned i_handle = 0;
    std::unordered_map<std::string, int> d_uniformLocations;
};

// Compiles and caches shader programs.
class Shaders {
public:
    // Features that cost time for every pixel, so they are only compiled in if a batch needs them.
    enum Feature { Gamma = 1, Clip = 2, ClipPicture = 4, FEATURE_SETS = 8 };

    // Null: the built-in sprite shader, which also replaces missing and invalid ones.
    static ShaderProgram& Get(Material* material, int features);
    // Sets the material's parameters in the active program.
    static void Apply(Material& material, ShaderProgram& program);

    static void Register(std::string name, std::string source);
    static void Shutdown();

private:
    static ShaderProgram& FindOwn(const Material& material, int features);

    static constexpr int FIRST_MATERIAL_UNIT = 2;  // 0 is the picture, 1 the clipping texture
    static inline uint32_t i_generation = 0;
};
