#pragma once

#include "engine/scene/Component.h"

#include <string_view>

// A theme's sale for real money.
struct ThemeDiscountInfo {
    double d_to = 0;  // Unix seconds
};

// Prices and sales of everything that can be bought. Nothing is on sale yet.
class PriceController : public Component {
public:
    static inline Ref<PriceController> Instance;
    void Init() {}
    static bool IsThemeOnSale_IAP(std::string_view /*theme*/) { return false; }
    static const ThemeDiscountInfo* GetThemeDiscountInfo_IAP(std::string_view /*theme*/) { return nullptr; }

    void OnCreate() override { Instance = this; }
};
