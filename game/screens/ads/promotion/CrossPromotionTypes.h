#pragma once

#include "engine/base/Enums.h"

#include <string_view>

// States of the drawer of other games. HideToShowCP changes to SmallCP automatically.
enum class CrossPromotionViewState { Disable, SmallCP, FullScreenCP, HideCP, HideToShowCP };
constexpr EnumNames<CrossPromotionViewState> NamesOf(CrossPromotionViewState) {
    return {"Disable", "SmallCP", "FullScreenCP", "HideCP", "HideToShowCP"};
}

// Tabs of the drawer.
enum class CrossPromotionCategoryType { Feature, Games, None };
constexpr EnumNames<CrossPromotionCategoryType> NamesOf(CrossPromotionCategoryType) {
    return {"Feature", "Games", "None"};
}

enum class CrossPromotionViewBtnType { ToggleCP, PreviousPage, NextPage, QuitApp, StayApp };
constexpr EnumNames<CrossPromotionViewBtnType> NamesOf(CrossPromotionViewBtnType) {
    return {"ToggleCP", "PreviousPage", "NextPage", "QuitApp", "StayApp"};
}

template <class T>
constexpr std::string_view NameOf(T value) {
    return NamesOf(value)[value];
}
