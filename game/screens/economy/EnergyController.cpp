/*
 * Gives energy points back to characters by comparing the current time with the due time stored in
 * each character. OnFrame calls Refresh while a session exists and isn't in the Playing state, and
 * Refresh writes the player data only if a point was added. UseEnergy takes a point and starts the
 * wait if the character was full; ReturnEnergy gives a point back without changing the due time.
 */
#include "game/screens/economy/EnergyController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/TimeController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(EnergyController);

namespace {

constexpr double NO_REFILL = -1;

// Adds the energy points that are due. Returns false if there are none.
bool Refill(CharData& character, int most, double seconds) {
    if (character.b_locked || character.i_energyLeft >= most) return false;
    const double now = TimeController::d_currentTime();
    // No due time is set yet, so the wait starts now and the first point comes after a full
    // interval.
    if (character.d_energyRefresh == NO_REFILL) {
        character.d_energyRefresh = now + seconds;
        return false;
    }
    if (now <= character.d_energyRefresh) return false;

    // Each point moves the due time on by one interval, so the rest of the elapsed time still
    // counts. With 600 seconds, a due time of 1000 and now at 2300, three points are added and the
    // next is due at 2800.
    while (now > character.d_energyRefresh && character.i_energyLeft < most) {
        ++character.i_energyLeft;
        character.d_energyRefresh += seconds;
    }
    if (character.i_energyLeft == most) character.b_readyEnergyFullNotified = true;
    return true;
}

}  // namespace

void EnergyController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("Refresh", this, &EnergyController::Refresh);
    binder.Method("d_debug", this, &EnergyController::d_debug);
}

void EnergyController::OnDestroy() {
    if (Instance == this) Instance = nullptr;
}

void EnergyController::OnFrame() {
    const GameController* session = GameController::Instance;
    if (session && session->m_state != GameState::Playing) Refresh();
}

void EnergyController::Refresh() {
    if (!TimeController::Instance || !TimeController::Instance->b_isAvailable) return;
    const GameSettings& settings = GameSettings::Instance();
    const int most = settings.GetMaxCharEnergy();
    const double seconds = settings.GetCharEnergyRefreshTime();
    bool hasChanged = false;
    for (CharData& character : PlayerData::Instance().l_charData) {
        // Refill has to run for each character; with hasChanged || Refill(...), those after the
        // first refilled one would be skipped.
        hasChanged |= Refill(character, most, seconds);
    }
    if (hasChanged) PlayerData::SaveAndWrite();
}

void EnergyController::UseEnergy(std::string_view cID) {
    CharData* character = PlayerData::Instance().GetCharData(cID);
    if (!character) return;
    const GameSettings& settings = GameSettings::Instance();
    Ensure(character->i_energyLeft > 0, "Not enough energy");
    // The wait starts when a full character loses a point. Below that it is already running, and a
    // restart would discard the time waited so far.
    if (character->i_energyLeft >= settings.GetMaxCharEnergy()) {
        character->d_energyRefresh = TimeController::d_currentTime() + settings.GetCharEnergyRefreshTime();
    }
    --character->i_energyLeft;
    PlayerData::SaveAndWrite();
}

void EnergyController::ReturnEnergy(std::string_view cID) {
    CharData* character = PlayerData::Instance().GetCharData(cID);
    if (!character || character->i_energyLeft >= GameSettings::Instance().GetMaxCharEnergy()) return;
    ++character->i_energyLeft;
    PlayerData::SaveAndWrite();
}
