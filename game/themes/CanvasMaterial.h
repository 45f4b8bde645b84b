#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"

#include <memory>
#include <string>
#include <vector>

// What painted skies feed to the shader "skyCanvas".
namespace CanvasMaterial {
inline constexpr const char* SHADER = "skyCanvas";
void SetCurve(Material& material, bool isSine);  // how softly the pictures meet
void SetDepths(Material& material, const std::shared_ptr<VolumeTexture>& pictures, float from, float to);
void SetPictures(Material& material, const TexturePtr& a, const TexturePtr& b);
void SetPivot(Material& material, float y);
}  // namespace CanvasMaterial

// Painted skies as lists and as volumes. Files lie below the assets.
namespace CanvasPictures {
std::vector<TexturePtr> Load(const std::vector<std::string>& files);
std::shared_ptr<VolumeTexture> LoadVolume(const std::vector<std::string>& files);
// The picture at 0 to 1 of the list.
TexturePtr At(const std::vector<TexturePtr>& pictures, float place);
// The first slices, but none for those that no transition (z, w) shows.
std::vector<TexturePtr> Slices(const VolumeTexture* volume, int count, const std::vector<Vec4>& transitions);
TexturePtr Between(const TexturePtr& a, const TexturePtr& b, float share);
// The last transition that has begun. Before the first start it is that of the evening before; -1 without any.
int TransitionAt(const std::vector<float>& starts, float day);
}  // namespace CanvasPictures
