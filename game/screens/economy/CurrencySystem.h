#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/records/InAppPurchaseInfo.h"

#include <string>

// A small purse of its own: a balance for each kind, stored after every change. The game keeps gems, coins and
// tickets in the player's record instead; this one lives where a scene holds it, as the gallery does.
class CurrencySystem : public Component {
public:
    static inline Event<CurrencyType, float> OnCurrencyOwnedChanged{
        "CurrencySystem.OnCurrencyOwnedChanged"};  // the new balance

    std::string defaultSettingPath = "xml/currencySystem/defaultCurrencySetting";
    bool useDebugMode = false;           // shows the two buttons
    Ref<SceneObject> go_add, go_reduce;  // 500 more, 500 less

    static void AddCurrency(CurrencyType type, float amount);
    static bool ReduceCurrency(CurrencyType type, float amount);  // false, and nothing changes: too little
    static bool IsEnoughCurrency(CurrencyType type, float targetAmount) { return targetAmount <= CurrencyOwned(type); }
    static float CurrencyOwned(CurrencyType type);

    static bool Load();  // false: nothing was stored, or it can't be read
    static void LoadDefaultSettings();
    static void Save();

    void d_Add();
    void d_Reduce();

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    static inline Ref<CurrencySystem> _Instance;
    static inline std::string _DefaultSettingPath;
    static inline const std::string savePath = "currencySetting.xml";
};
