#include "game/screens/SaveProblemNotice.h"

#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "game/model/player/PlayerDataController.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(SaveProblemNotice);

namespace {

bool IsScreenIdle() {
    UIController* screens = UIController::Instance;
    const GameController* session = GameController::Instance;
    const StartComponent* title = StartComponent::Instance;
    if (!screens || !session || !PopupManager::Instance) return false;
    if (title && title->IsFree()) return true;
    return screens->IsBoardFree() && session->AllowInput() && !session->IsTutorialRunning();
}

const char* TextFor(Store::State state) { return state == Store::State::Full ? "kept_disk_full" : "kept_read_only"; }

}  // namespace

std::string SaveProblemNotice::NextMessage() {
    if (i_reportedOpening != Store::FolderGeneration()) {
        i_reportedOpening = Store::FolderGeneration();
        const PlayerDataController* player = PlayerDataController::Instance;
        const bool isLost =
            player && (player->b_isRecordUnreadable || (player->b_newSave && Preferences::WasDamaged()));
        if (isLost) return "kept_unreadable";
        if (Preferences::WasDamaged()) return "kept_mended";
    }
    const Store::State state = Store::GetState();
    if (std::exchange(m_reportedState, state) == state || state == Store::State::Saved) return {};
    return TextFor(state);
}

void SaveProblemNotice::ShowNothingBought() {
    m_reportedState = Store::GetState();
    const std::string text = Texts::Get("kept_not_bought") + "\n" + Texts::Get(TextFor(m_reportedState));
    PopupManager::Instance->NewPopup(text, TextAlign::Centre);
}

void SaveProblemNotice::OnLateFrame() {
    if (!IsScreenIdle()) return;
    const std::string text = NextMessage();
    if (!text.empty()) PopupManager::Instance->NewPopup(Texts::Get(text), TextAlign::Centre);
}
