#pragma once

#include <array>
#include <string_view>

// States of the drawer of other games. HideToShowCP changes to SmallCP automatically.
enum class CrossPromotionViewState { Disable, SmallCP, FullScreenCP, HideCP, HideToShowCP };
constexpr std::array<std::string_view, 5> NamesOf(CrossPromotionViewState) {
    return {"Disable", "SmallCP", "FullScreenCP", "HideCP", "HideToShowCP"};
}

// Tabs of the drawer.
enum class CrossPromotionCategoryType { Feature, Games, None };
constexpr std::array<std::string_view, 3> NamesOf(CrossPromotionCategoryType) { return {"Feature", "Games", "None"}; }

enum class CrossPromotionViewBtnType { ToggleCP, PreviousPage, NextPage, QuitApp, StayApp };
constexpr std::array<std::string_view, 5> NamesOf(CrossPromotionViewBtnType) {
    return {"ToggleCP", "PreviousPage", "NextPage", "QuitApp", "StayApp"};
}

template <class T>
constexpr std::string_view NameOf(T value) {
    return NamesOf(value)[static_cast<size_t>(value)];
}
