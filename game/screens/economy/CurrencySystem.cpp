/*
 * Keeps a float balance for each of three currencies in one static dictionary, so the static
 * methods work without a component instance. Creating the component resets the balances and then
 * loads the saved ones, or the defaults if that fails. AddCurrency is the path for both increases
 * and reductions: it changes the balance, raises OnCurrencyOwnedChanged and saves.
 */
#include "game/screens/economy/CurrencySystem.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Widget.h"
#include "game/model/shell/XMLSerializer.h"

REGISTER_COMPONENT(CurrencySystem);

template <>
struct XmlTypeName<CurrencyType> {
    static constexpr std::string_view VALUE = "CurrencyType";
};

namespace {

constexpr float DEBUG_AMOUNT = 500;

using Balances = SerializableDictionary<CurrencyType, float>;

// Adds missing currencies with a balance of 0.
Balances Complete(const Balances& known) {
    // Copies into a new dictionary, so entries for a currency outside this list are dropped.
    // {Coin: 20} becomes Coin 20, PCoin 0, Item 0.
    Balances all;
    for (const CurrencyType type : {CurrencyType::Coin, CurrencyType::PCoin, CurrencyType::Item}) {
        const float* balance = known.Get(type);
        all[type] = balance ? *balance : 0;
    }
    return all;
}

Balances& Owned() {
    static Balances _CurrencyOwned = Complete({});
    return _CurrencyOwned;
}

}  // namespace

void CurrencySystem::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(defaultSettingPath);
    FIELD(useDebugMode);
    FIELD(go_add);
    FIELD(go_reduce);
    binder.Method("d_Add", this, &CurrencySystem::d_Add);
    binder.Method("d_Reduce", this, &CurrencySystem::d_Reduce);
}

void CurrencySystem::OnCreate() {
    // Comes before any shared state is touched, so a second component can't reset the balances of
    // the first.
    if (_Instance) {
        Log::Error("More than 1 currency system is not allowed");
        Object().DestroyNow();
        return;
    }
    _Instance = this;
    // LoadDefaultSettings is static and can't read the member, so the path is copied before the
    // load.
    _DefaultSettingPath = defaultSettingPath;
    // Balances from an earlier scene would otherwise remain if neither saved nor default values
    // can be read.
    Owned() = Complete({});
    if (!Load()) LoadDefaultSettings();
}

// Positions and sizes are relative to the upper left corner of the object's area.
void CurrencySystem::OnFirstFrame() {
    struct Place {
        float x, y, width, height;
    };
    constexpr int NARROW_WIDTH = 320;
    const bool isNarrow = Screen::Width() <= NARROW_WIDTH;
    const Place places[] = {isNarrow ? Place{150, 15, 90, 25} : Place{300, 30, 180, 50},
                            isNarrow ? Place{150, 50, 90, 25} : Place{300, 100, 180, 50}};
    const auto* area = Object().Get<Widget>();
    const Rect room = area ? area->Area() : Rect{};
    for (const auto& [button, place] : {std::pair{go_add, places[0]}, std::pair{go_reduce, places[1]}}) {
        if (!button) continue;
        button->SetActive(useDebugMode);
        // Turns the upper left corner into a centre, with y growing upwards: on a wide screen the
        // first button lies at room.x + 390 and room.Top() - 55.
        button->SetLocalPosition({room.x + place.x + place.width / 2, room.Top() - place.y - place.height / 2, 0});
        if (auto* widget = button->Get<Widget>())
            widget->SetSize(static_cast<int>(place.width), static_cast<int>(place.height));
    }
}

void CurrencySystem::OnDestroy() {
    if (_Instance == this) _Instance = nullptr;
}

// --- balances

float CurrencySystem::CurrencyOwned(CurrencyType type) { return Owned()[type]; }

void CurrencySystem::AddCurrency(CurrencyType type, float amount) {
    const float balance = Owned()[type] += amount;
    // Listeners run before the save, so a change they make to a balance is saved too.
    OnCurrencyOwnedChanged(type, balance);
    Save();
}

bool CurrencySystem::ReduceCurrency(CurrencyType type, float amount) {
    // An exact balance is enough: taking 500 from 500 leaves 0.
    if (!IsEnoughCurrency(type, amount)) return false;
    AddCurrency(type, -amount);
    return true;
}

// --- storage

bool CurrencySystem::Load() {
    if (!XMLSerializer::Has(savePath)) return false;
    const auto kept = XMLSerializer::Deserialize<Balances>(savePath);
    if (kept) {
        Owned() = Complete(*kept);
    } else {  // keeps a copy, because the next save overwrites the original
        Preferences::SetText(savePath + "_damaged", Preferences::Text(savePath));
    }
    return kept.has_value();
}

void CurrencySystem::LoadDefaultSettings() {
    const auto text = Resources::Load<std::string>(_DefaultSettingPath);
    const auto balances = text ? XMLSerializer::Deserialize2<Balances>(*text) : std::nullopt;
    // If the defaults can't be read, the current balances stay and are saved as they are.
    if (balances) Owned() = Complete(*balances);
    Save();
}

void CurrencySystem::Save() { XMLSerializer::Serialize(savePath, Owned()); }

// --- debug buttons

void CurrencySystem::d_Add() {
    AddCurrency(CurrencyType::Coin, DEBUG_AMOUNT);
    Save();
}

void CurrencySystem::d_Reduce() {
    ReduceCurrency(CurrencyType::Coin, DEBUG_AMOUNT);
    Save();
}
