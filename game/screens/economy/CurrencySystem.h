#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/records/InAppPurchaseInfo.h"

#include <string>

// An independent wallet with a balance per currency, saved after every change. The game itself keeps gems, coins and
// tickets in PlayerData; this component only works in scenes that contain it, such as the gallery.
class CurrencySystem : public Component {
public:
    // Passes the new balance.
    static inline Event<CurrencyType, float> OnCurrencyOwnedChanged{"CurrencySystem.OnCurrencyOwnedChanged"};

    std::string defaultSettingPath = "xml/currencySystem/defaultCurrencySetting";
    bool useDebugMode = false;           // shows the two debug buttons
    Ref<SceneObject> go_add, go_reduce;  // add 500, remove 500

    static void AddCurrency(CurrencyType type, float amount);
    // Returns false and changes nothing if the balance is too low.
    static bool ReduceCurrency(CurrencyType type, float amount);
    static bool IsEnoughCurrency(CurrencyType type, float targetAmount) { return targetAmount <= CurrencyOwned(type); }
    static float CurrencyOwned(CurrencyType type);

    static bool Load();  // returns false if there is no saved balance or it is damaged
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
