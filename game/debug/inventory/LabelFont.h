#pragma once

#include "engine/widgets/Label.h"
#include "game/debug/inventory/SceneChanges.h"

// All labels use the same font family, so a font is identified by its weight: "Manrope 800".
namespace LabelFont {

constexpr const char* FAMILY = "Manrope ";

inline std::string Of(const Label& label) { return FAMILY + std::to_string(label.Style().i_weight); }

inline bool Set(Label& label, const std::string& font) {
    const std::string before = Of(label), weight = font.substr(std::min(font.size(), std::string(FAMILY).size()));
    if (!font.starts_with(FAMILY) || weight.size() != 3 || weight.find_first_not_of("0123456789") != std::string::npos)
        return false;
    TextStyle style = label.Style();
    style.i_weight = std::stoi(weight);
    label.SetStyle(style);
    SceneChanges::Add(label.Object(), "Label.weight", before, font);
    return true;
}

}  // namespace LabelFont
