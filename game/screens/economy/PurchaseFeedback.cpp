/*
 * Reacts to the two purchase events of IAPController. Gem and heart packs are reported with "1"
 * for success or "2" for failure, and a success is also announced to the player or, where there is
 * no announcement, marked by a sound.
 */
#include "game/screens/economy/PurchaseFeedback.h"

#include "game/model/economy/IAPController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/PopupManager.h"

REGISTER_COMPONENT(PurchaseFeedback);

namespace {

constexpr std::string_view HEARTS_PREFIX = "heartsPack", GEMS_PREFIX = "coinPack";

// Packs of the same kind are reported with a number for their size, starting at 1.
void Report(const std::string& id, const char* result) {
    if (id.starts_with(GEMS_PREFIX)) VantorController::ReportShopGemBuy(result, id.substr(GEMS_PREFIX.size()));
    const std::string size = id.starts_with(HEARTS_PREFIX) ? id.substr(HEARTS_PREFIX.size()) : "";
    // Heart sizes are turned into a code: "heartsPack50" gives "2", and sizes other than 10 and 50
    // give "3". Gem packs send the rest of their id unchanged.
    if (!size.empty()) VantorController::ReportStageBuyHeart(result, size == "10" ? "1" : size == "50" ? "2" : "3");
}

}  // namespace

void PurchaseFeedback::OnFirstFrame() {
    IAPController::OnPurchaseSuccess.Add(this, &PurchaseFeedback::_onPurchaseSuccess);
    IAPController::OnPurchaseFail.Add(this, &PurchaseFeedback::_onPurchaseFail);
}

void PurchaseFeedback::_onPurchaseSuccess(const InAppPurchaseInfo& info) {
    Report(info.ID, "1");
    PopupManager* questions = PopupManager::Instance;
    const bool isAnnounced = questions && info.amount > 0;  // with the same sound
    if (isAnnounced && info.ID.starts_with("hearts")) return questions->AnnounceHearts(info.amount);
    if (isAnnounced && info.ID.starts_with("coin")) return questions->AnnounceGems(info.amount);
    // Reached for other packs, for an amount of 0 or less, and when there is no PopupManager.
    AudioSet::playSFX("got_new_item");
}

void PurchaseFeedback::_onPurchaseFail(const std::string& id, const std::string& /*reason*/) { Report(id, "2"); }
