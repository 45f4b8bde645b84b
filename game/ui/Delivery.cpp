#include "game/ui/Delivery.h"

#include "game/model/player/PlayerData.h"
#include "game/session/GameController.h"

namespace {

struct Trip {
    CounterKind m_kind = CounterKind::Gems;
    int i_amount = 0;
    int i_copies = 0;  // 0: this entry is free
    bool b_isLoading = false;
    bool b_hasLanded = false;

    bool IsUnderWay(CounterKind what) const { return i_copies > 0 && !b_hasLanded && m_kind == what; }
};

struct CounterState {
    int i_arrivedAmount = 0;
    int i_landings = 0;
};

// Further deliveries are shown at once.
std::array<Trip, 64> l_trips;
std::array<CounterState, NamesOf(CounterKind{}).size()> l_states;

CounterState& StateOf(CounterKind what) { return l_states[static_cast<size_t>(what)]; }

int ReserveTrip(CounterKind what) {
    const auto idle = std::ranges::find(l_trips, 0, &Trip::i_copies);
    if (idle == l_trips.end()) return -1;
    *idle = {.m_kind = what, .i_copies = 1, .b_isLoading = true};
    return static_cast<int>(idle - l_trips.begin());
}

int Tools(GC::GC_Power::Type tool) {
    const GameController* session = GameController::Instance;
    return session ? session->gc_power.Left(tool) : 0;
}

// Between two games there is no score: the last one stays until the game's screen is hidden.
std::optional<int> Score() {
    const GameController* session = GameController::Instance;
    if (!session || !session->IsPlaying()) return std::nullopt;
    return session->gc_score.score;
}

}  // namespace

std::optional<int> Delivery::OwnedAmount(CounterKind what) {
    using Tool = GC::GC_Power::Type;
    const PlayerData& player = PlayerData::Instance();
    switch (what) {
        case CounterKind::Gems: return player.i_coins;
        case CounterKind::Tickets: return player.i_Ticket;
        case CounterKind::Hearts: return player.i_heartCount;
        case CounterKind::MatchCoins: return player.i_mpCoins;
        case CounterKind::Rewind: return Tools(Tool::Rewind);
        case CounterKind::Remove: return Tools(Tool::Remove);
        case CounterKind::Renew: return Tools(Tool::Remove2);
        case CounterKind::Upgrade: return Tools(Tool::Upgrade);
        case CounterKind::Score: return Score();
        case CounterKind::Best: return player.I_hScore();
    }
    return std::nullopt;
}

int Delivery::ArrivedAmount(CounterKind what) {
    CounterState& state = StateOf(what);
    const std::optional<int> owned = OwnedAmount(what);
    if (!owned) return state.i_arrivedAmount;
    int64_t arrived = *owned;
    for (const Trip& trip : l_trips) {
        if (trip.IsUnderWay(what)) arrived -= trip.i_amount;
    }
    for (Trip& trip : l_trips) {
        if (!trip.b_isLoading || !trip.IsUnderWay(what)) continue;
        trip.b_isLoading = false;
        trip.i_amount = static_cast<int>(std::max<int64_t>(arrived - state.i_arrivedAmount, 0));
        arrived -= trip.i_amount;
    }
    // The player may already spend what is still flying.
    return state.i_arrivedAmount = static_cast<int>(std::max<int64_t>(arrived, 0));
}

bool Delivery::IsUnderWay(CounterKind what) {
    return std::ranges::any_of(l_trips, [what](const Trip& trip) { return trip.IsUnderWay(what); });
}

int Delivery::Landings(CounterKind what) { return StateOf(what).i_landings; }

// --- a single delivery

namespace {

CounterKind CounterOf(UFOReward tool) {
    switch (tool) {
        case UFOReward::Rewind: return CounterKind::Rewind;
        case UFOReward::Renew: return CounterKind::Renew;
        case UFOReward::Upgrade: return CounterKind::Upgrade;
        default: return CounterKind::Remove;  // the position of the tool that others replace
    }
}

}  // namespace

Delivery::Delivery(CounterKind what) : i_tripIndex(ReserveTrip(what)) {}
Delivery::Delivery(UFOReward tool) : Delivery(CounterOf(tool)) {}

Delivery::Delivery(int trip) : i_tripIndex(trip) {
    if (trip != NONE) ++l_trips[static_cast<size_t>(trip)].i_copies;
}

Delivery::~Delivery() {
    if (i_tripIndex != NONE) --l_trips[static_cast<size_t>(i_tripIndex)].i_copies;
}

void Delivery::Land() const {
    if (i_tripIndex == NONE) return;
    Trip& trip = l_trips[static_cast<size_t>(i_tripIndex)];
    if (!std::exchange(trip.b_hasLanded, true)) ++StateOf(trip.m_kind).i_landings;
}
