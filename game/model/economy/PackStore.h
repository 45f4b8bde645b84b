#pragma once

#include "engine/scene/Component.h"

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Who sells packs. The game has a store of its own, which takes gems and tickets (GemPackStore); another one
// answers the same two questions. Whoever wants to buy asks IAPController.
class PackStore : public Component {
public:
    struct Offer {
        std::string s_price{};  // "1,350"
        std::string s_sign{};   // the picture beside it; empty: the price says all
        bool b_isOwned = false;
        bool b_isAffordable = true;
    };
    enum class Ending { Bought, Refused, CalledOff };
    struct Answer {
        Ending m_ending = Ending::CalledOff;
        std::string s_reason{};    // of a refusal
        bool b_tookMoney = false;  // real money, for what was bought
    };
    using Answered = std::function<void(const Answer& answer)>;

    static inline Ref<PackStore> Instance;  // the one in force

    virtual std::optional<Offer> Ask(std::string_view id) const = 0;  // none: not for sale
    // Answers later, and exactly once. What it took for the pack is taken within the answer, so that both
    // are stored together.
    virtual void Sell(const std::string& id, Answered answered) = 0;

    void OnCreate() override { Instance = this; }
    void OnDestroy() override {
        if (Instance == this) Instance = nullptr;
    }
};
constexpr std::array<std::string_view, 3> NamesOf(PackStore::Ending) { return {"bought", "refused", "calledOff"}; }
