#pragma once

#include "engine/scene/Routine.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/economy/PackStore.h"
#include "game/ui/UIView.h"

// The game's own store: sells packs for gems and tickets after a confirmation, and tells the player what is missing.
//
// Development builds can set the result of the next sale and its delay in seconds, to simulate another store:
//
//   set Interface/Store.GemPackStore.nextOutcome refused
//   set Interface/Store.GemPackStore.nextSeconds 3
//   call Interface/Store.GemPackStore.Buy itemPack1
class GemPackStore : public PackStore {
public:
    std::optional<Offer> FindOffer(std::string_view id) const override;
    void Sell(const std::string& id, SaleCallback done) override;

    void SetNext(std::string outcome, float seconds) {  // simulates the result of the next sale
        s_nextOutcome = std::move(outcome);
        f_nextSeconds = seconds;
    }

    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void Buy(std::string pack);  // like a press on the pack's card in the shop
    void Confirm();              // the player has accepted the offer
    void Cancel() { End({.m_outcome = Outcome::Cancelled}); }
    void End(const SaleResult& result);
    void OnHidden(UIView view);
    Routine SimulateResult(SaleResult result, float seconds);

    std::string s_pack;                             // the pack in the dialog
    std::optional<PackPrices::Price> m_shownPrice;  // its price there
    SaleCallback a_done;                            // empty: no sale in progress

    std::string s_nextOutcome;
    float f_nextSeconds = 0;
};
