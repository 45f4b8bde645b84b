/*
 * Sets the parameters of the sky shader and prepares the pictures it blends. The shader reads
 * either two separate pictures or one volume texture, and a switch in the material tells which.
 * The picture functions load files as a list or as a volume, cut a volume into single pictures,
 * mix two of them in LAB, and choose an entry by position or by time of day. They keep no state,
 * so the caller owns the results.
 */
#include "game/themes/CanvasMaterial.h"

#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "game/model/shell/ColorUtils.h"

namespace {

const std::string FROM_UNIFORM = "_Val_3D_from", TO_UNIFORM = "_Val_3D_to", VOLUME_UNIFORM = "_MainTex3D",
                  PICTURE_A = "_MainTexA", PICTURE_B = "_MainTexB", PREMAT = "_Premat", PIVOT = "_Pivot",
                  COS_CURVE = "cos_curve", IS_VOLUME = "volume";

// Direction (x, y) and offset (z) of the blend between two pictures, tilted by 10 degrees. COSINE_BLEND is multiplied
// by pi, because the shader takes the cosine.
constexpr Vec4 LINEAR_BLEND{0.17364818f, 0.9848077f, 0.5f, 0}, COSINE_BLEND{0.54553187f, 3.093865f, 1.5707964f, 0};

// A missing file is reported through Ensure, and the caller then goes on with an empty path.
std::string Find(const std::string& file) {
    const auto path = Resources::FindFile(file + ".png");
    Ensure(path.has_value(), "sky: picture '{}' not found", file);
    return path ? path->string() : "";
}

// Adding 0.5 rounds to the nearest value instead of cutting off: 0.5 becomes 128, and 1 stays 255.
// The clamp is needed because a colour mixed in LAB can lie outside 0 to 1 in RGB, which would
// overflow the byte.
uint8_t Byte(float channel) { return static_cast<uint8_t>(Maths::Clamp01(channel) * 255 + 0.5f); }

Vec3 LabOf(const uint8_t* pixel) {
    return ColorUtils::RGBtoLAB(Vec3{float(pixel[0]), float(pixel[1]), float(pixel[2])} / 255);
}

}  // namespace

// Switch and vector belong together: the cosine values are the linear ones times pi (0.5 becomes
// 1.5707964), so changing only one of them would give a wrong border.
void CanvasMaterial::SetCurve(Material& material, bool isSine) {
    material.SetSwitch(COS_CURVE, isSine);
    material.SetVector(PREMAT, isSine ? COSINE_BLEND : LINEAR_BLEND);
}

// Turns the volume switch on, as SetPictures turns it off; the later call of the two decides what
// the shader reads.
void CanvasMaterial::SetDepths(Material& material, const std::shared_ptr<VolumeTexture>& pictures, float from,
                               float to) {
    material.SetSwitch(IS_VOLUME, true);
    material.SetTexture(VOLUME_UNIFORM, pictures);
    material.SetFloat(FROM_UNIFORM, from);
    material.SetFloat(TO_UNIFORM, to);
}

void CanvasMaterial::SetPictures(Material& material, const TexturePtr& a, const TexturePtr& b) {
    material.SetSwitch(IS_VOLUME, false);
    material.SetTexture(PICTURE_A, a);
    material.SetTexture(PICTURE_B, b);
}

void CanvasMaterial::SetPivot(Material& material, float y) { material.SetVector(PIVOT, {0.5f, y, 0, 0}); }

// --- pictures

std::vector<TexturePtr> CanvasPictures::Load(const std::vector<std::string>& files) {
    std::vector<TexturePtr> pictures;
    for (const std::string& file : files) {
        // The result is added even if it is null, so positions in the list match those in the
        // files.
        pictures.push_back(Texture::FromFile(file, Find(file), {.b_hasMips = false}));
        if (pictures.back()) pictures.back()->ReadAhead();  // they follow each other quickly
    }
    return pictures;
}

std::shared_ptr<VolumeTexture> CanvasPictures::LoadVolume(const std::vector<std::string>& files) {
    std::vector<Image> slices;
    for (const std::string& file : files) slices.push_back(Image::LoadPng(Find(file)));
    return std::make_shared<VolumeTexture>("canvas", std::move(slices));
}

TexturePtr CanvasPictures::At(const std::vector<TexturePtr>& pictures, float place) {
    if (pictures.empty()) return nullptr;
    const auto count = static_cast<float>(pictures.size());
    // Searches from the end for the last picture whose start, index / count, is not after the
    // place. With 4 pictures and place 0.6, index 3 starts at 0.75 and is skipped, and index 2
    // starts at 0.5 and is taken. Place 1 gives the last picture, and a negative place the first.
    size_t index = pictures.size() - 1;
    while (index > 0 && static_cast<float>(index) / count > place) --index;
    return pictures[index];
}

std::vector<TexturePtr> CanvasPictures::Slices(const VolumeTexture* volume, int count,
                                               const std::vector<Vec4>& transitions) {
    std::vector<TexturePtr> pictures;
    const int there = volume ? std::min(count, volume->Depth()) : 0;
    for (int slice = 0; slice < there; ++slice) {
        // Unused slices keep their slot as null, so an index from a transition still fits the
        // list. With 5 slices and one transition whose z is 2 and w is 3, slots 2 and 3 hold
        // pictures and 0, 1 and 4 are null.
        const bool isShown = std::any_of(transitions.begin(), transitions.end(), [slice](const Vec4& values) {
            return values.z == static_cast<float>(slice) || values.w == static_cast<float>(slice);
        });
        pictures.push_back(isShown ? Texture::FromImage("canvas", volume->Slice(slice), {.b_hasMips = false})
                                   : nullptr);
    }
    if (there < count) {
        Log::Error("sky: only {} slices", pictures.size());
        Log::Error("sky: {} were asked for, {} are there", count, pictures.size());
    }
    return pictures;
}

// Mixes pixel by pixel in LAB. Share 0 gives a and 1 gives b, and the share itself is not clamped.
// The alpha of both pictures is dropped and the result is opaque. If the sizes differ, a is
// returned unmixed, since both are read at the same coordinates.
TexturePtr CanvasPictures::Between(const TexturePtr& a, const TexturePtr& b, float share) {
    if (!a || !b) return nullptr;
    const Image from = VolumeTexture::ReadPixels(*a), to = VolumeTexture::ReadPixels(*b);
    const bool isSameSize = from.Width() == to.Width() && from.Height() == to.Height();
    if (!Ensure(isSameSize, "sky: '{}' and '{}' differ in size", a->Name(), b->Name())) return a;
    Image between(from.Width(), from.Height());
    for (int y = 0; y < from.Height(); ++y) {
        for (int x = 0; x < from.Width(); ++x) {
            const Vec3 mixed =
                ColorUtils::LABtoRGB(Maths::LerpUnclamped(LabOf(from.At(x, y)), LabOf(to.At(x, y)), share));
            uint8_t* pixel = between.At(x, y);
            pixel[0] = Byte(mixed.x);
            pixel[1] = Byte(mixed.y);
            pixel[2] = Byte(mixed.z);
            pixel[3] = 255;
        }
    }
    return Texture::FromImage("canvas", std::move(between), {.b_hasMips = false});
}

// Counts the starts that have passed, so the list has to be in ascending order. For starts 0.2,
// 0.5 and 0.8, day 0.6 has passed two and gives index 1; day 0.1 has passed none and gives index
// 2, the last. An empty list gives 0 - 1 = -1.
int CanvasPictures::TransitionAt(const std::vector<float>& starts, float day) {
    const auto begun = std::count_if(starts.begin(), starts.end(), [day](float start) { return day >= start; });
    return static_cast<int>(begun > 0 ? begun : static_cast<std::ptrdiff_t>(starts.size())) - 1;
}
