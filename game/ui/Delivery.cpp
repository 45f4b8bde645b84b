#include "game/ui/Delivery.h"

#include "game/model/player/PlayerData.h"
#include "game/session/GameController.h"

namespace {

struct Trip {
    Counted m_what = Counted::Gems;
    int i_amount = 0;
    int i_copies = 0;  // 0: this entry is free
    bool b_isLoading = false;
    bool b_hasLanded = false;

    bool IsUnderWay(Counted what) const { return i_copies > 0 && !b_hasLanded && m_what == what; }
};

struct Account {
    int i_arrived = 0;
    int i_landings = 0;
};

// Further deliveries are shown at once.
std::array<Trip, 64> l_trips;
std::array<Account, NamesOf(Counted{}).size()> l_accounts;

Account& AccountOf(Counted what) { return l_accounts[static_cast<size_t>(what)]; }

int Take(Counted what) {
    const auto idle = std::ranges::find(l_trips, 0, &Trip::i_copies);
    if (idle == l_trips.end()) return -1;
    *idle = {.m_what = what, .i_copies = 1, .b_isLoading = true};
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

std::optional<int> Delivery::Owned(Counted what) {
    using Tool = GC::GC_Power::Type;
    const PlayerData& player = PlayerData::Instance();
    switch (what) {
        case Counted::Gems: return player.i_coins;
        case Counted::Tickets: return player.i_Ticket;
        case Counted::Hearts: return player.i_heartCount;
        case Counted::MatchCoins: return player.i_mpCoins;
        case Counted::Rewind: return Tools(Tool::Rewind);
        case Counted::Remove: return Tools(Tool::Remove);
        case Counted::Renew: return Tools(Tool::Remove2);
        case Counted::Upgrade: return Tools(Tool::Upgrade);
        case Counted::Score: return Score();
        case Counted::Best: return player.I_hScore();
    }
    return std::nullopt;
}

int Delivery::Arrived(Counted what) {
    Account& account = AccountOf(what);
    const std::optional<int> owned = Owned(what);
    if (!owned) return account.i_arrived;
    int64_t arrived = *owned;
    for (const Trip& trip : l_trips) {
        if (trip.IsUnderWay(what)) arrived -= trip.i_amount;
    }
    for (Trip& trip : l_trips) {
        if (!trip.b_isLoading || !trip.IsUnderWay(what)) continue;
        trip.b_isLoading = false;
        trip.i_amount = static_cast<int>(std::max<int64_t>(arrived - account.i_arrived, 0));
        arrived -= trip.i_amount;
    }
    // The player may already spend what is still flying.
    return account.i_arrived = static_cast<int>(std::max<int64_t>(arrived, 0));
}

bool Delivery::IsUnderWay(Counted what) {
    return std::ranges::any_of(l_trips, [what](const Trip& trip) { return trip.IsUnderWay(what); });
}

int Delivery::Landings(Counted what) { return AccountOf(what).i_landings; }

// --- a single delivery

namespace {

Counted CounterOf(UFOReward tool) {
    switch (tool) {
        case UFOReward::Rewind: return Counted::Rewind;
        case UFOReward::Renew: return Counted::Renew;
        case UFOReward::Upgrade: return Counted::Upgrade;
        default: return Counted::Remove;  // the position of the tool that others replace
    }
}

}  // namespace

Delivery::Delivery(Counted what) : i_trip(Take(what)) {}
Delivery::Delivery(UFOReward tool) : Delivery(CounterOf(tool)) {}

Delivery::Delivery(int trip) : i_trip(trip) {
    if (trip != NONE) ++l_trips[static_cast<size_t>(trip)].i_copies;
}

Delivery::~Delivery() {
    if (i_trip != NONE) --l_trips[static_cast<size_t>(i_trip)].i_copies;
}

void Delivery::Land() const {
    if (i_trip == NONE) return;
    Trip& trip = l_trips[static_cast<size_t>(i_trip)];
    if (!std::exchange(trip.b_hasLanded, true)) ++AccountOf(trip.m_what).i_landings;
}
