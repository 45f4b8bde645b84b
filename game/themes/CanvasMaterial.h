#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"

#include <memory>
#include <string>
#include <vector>

// Parameters of the shader "skyCanvas" for painted skies.
namespace CanvasMaterial {
inline constexpr const char* SHADER = "skyCanvas";
void SetCurve(Material& material, bool isSine);  // softness of the border between two pictures
void SetDepths(Material& material, const std::shared_ptr<VolumeTexture>& pictures, float from, float to);
void SetPictures(Material& material, const TexturePtr& a, const TexturePtr& b);
void SetPivot(Material& material, float y);
}  // namespace CanvasMaterial

// Painted skies as lists and 3D textures, loaded from the assets.
namespace CanvasPictures {
std::vector<TexturePtr> Load(const std::vector<std::string>& files);
std::shared_ptr<VolumeTexture> LoadVolume(const std::vector<std::string>& files);
// The picture at a position in the list, 0 to 1.
TexturePtr At(const std::vector<TexturePtr>& pictures, float place);
// Sets the first slices, and null for those not used by any transition (z, w).
std::vector<TexturePtr> Slices(const VolumeTexture* volume, int count, const std::vector<Vec4>& transitions);
TexturePtr Between(const TexturePtr& a, const TexturePtr& b, float share);
// The most recently started transition. Before the first start this is the last one of the previous day; -1 if there
// are none.
int TransitionAt(const std::vector<float>& starts, float day);
}  // namespace CanvasPictures
