// Purchases of characters and skins, refills for videos, and links to films and the store. Payments are deducted and
// shown only after the server has confirmed the purchase.

#include "engine/base/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Text.h"
#include "engine/platform/Desktop.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PendingPurchases.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/SaveProblemNotice.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/matches/films/WebviewComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"

namespace {

constexpr double ANSWER_TIMEOUT = 15;  // timeout in seconds

// Runs `reward` after a completed video, unless the menus were destroyed meanwhile.
void WatchVideo(const Ref<UIController_MP>& menus, const std::function<void()>& reward) {
    if (!Ensure(AdsController::CanShowIncentivizedAd(), "Ads not available")) return;
    AdsController::ShowIncentivizedAd(
        [menus, reward] {
            if (menus) reward();
        },
        {});
}

// Returns whether the player can pay; if not, shows a message.
bool CanPay(const PriceData& price) {
    if (GameUtils::IsAffordable(price)) return true;
    PopupManager::Instance->NewNotEnoughCurrencyPopup(price);
    return false;
}

int GemsOf(const PriceData& price) { return price.type == PriceType::Coin ? price.i_coin : 0; }

// Deducts the price. Call it only after the server has confirmed the purchase.
void Pay(const PriceData& price, const PendingPurchases::Purchase& purchase) {
    PendingPurchases::Remove(purchase);
    GameUtils::MakePurchase(price);
    PlayerData::SaveAndWrite();
}

}  // namespace

// --- server requests

bool UIController_MP::IsRequesting() {
    if (Clock::RealTime() >= d_requestDeadline) return false;
    if (uiMain()->currentViewEnum() != UIView::Connecting) uiMain()->AddViewOnTop(UIView::Connecting);
    return true;
}

void UIController_MP::SendRequest(const std::function<void(Action, Failure)>& request, Action success) {
    d_requestDeadline = Clock::RealTime() + ANSWER_TIMEOUT;
    const int asked = ++i_requests;
    const Ref<UIController_MP> self = this;
    // A late reply doesn't end the wait for a newer request.
    const auto end = [self, asked] {
        if (!self) return false;
        if (asked == self->i_requests) self->d_requestDeadline = 0;
        return true;
    };
    uiMain()->AddViewOnTop(UIView::Connecting);
    request(
        [end, success = std::move(success)] {
            if (!end()) return;
            uiMain()->RemoveAllViews(UIView::Connecting);
            success();
        },
        [end, self](int code, const std::string& message) {
            if (end()) self->Popup_Error(code, message);
        });
}

void UIController_MP::Buy(const PendingPurchases::Purchase& purchase,
                          const std::function<void(Action, Failure)>& request, Action success) {
    if (!PendingPurchases::Add(purchase)) return SaveProblemNotice::ShowNothingBought();
    const auto tracked = [purchase, request](const Action& given, const Failure& fail) {
        request(given, [purchase, fail](int code, const std::string& message) {
            PendingPurchases::StopAwaiting(purchase);
            fail(code, message);
        });
    };
    SendRequest(tracked, std::move(success));
}

// --- characters

void UIController_MP::Char_LvlUp(const std::string& cID) {
    if (!Ensure(!GameUtils::IsCharLocked(cID), "Char Locked") || IsRequesting()) return;
    const int level = PlayerData::Instance().GetCharData(cID)->i_lvl;
    if (!Ensure(level < GameSettings::Instance().GetCharMaxLvl(cID), "Char max level")) return;
    const PriceData price = PriceController::GetCharLvlUpPrice(cID, level);
    if (!CanPay(price)) return;
    const PendingPurchases::Purchase purchase{.s_cID = cID, .i_level = level + 1, .i_gems = GemsOf(price)};
    Buy(
        purchase, [this, cID](Action success, Failure fail) { m_cs->UnlockCharLv(cID, success, fail); },
        [this, cID, price, purchase] {
            if (m_cs->b_dryRun) PlayerData::Instance().LvlUpChar(cID);
            Pay(price, purchase);
            const CharData* character = PlayerData::Instance().GetCharData(cID);
            AnalyticsController::LogEvent(fmt::format("mp_char_level_{}_{}", cID, character ? character->i_lvl : 0));
            comp_char->CharLvledUp();
        });
}

// Used by both screens that sell characters. After the server has confirmed, it deducts the price and selects the
// character.
void UIController_MP::BuyChar(const std::string& cID, Action shown) {
    const bool isBarred = GameSettings::Instance().IsCharLockedByGameID(cID, GameUtils::GameID());
    if (!Ensure(!isBarred && !GameUtils::IsCharOwned(cID), "Char unlocked or unavailable") || IsRequesting()) return;
    const PriceData price = PriceController::GetCharUnlockPrice(cID);
    if (price.type == PriceType::AD)  // characters can't be bought with videos
        return PopupManager::Instance->NewPopup(Texts::Get("purchase_failed"), TextAlign::Centre);
    if (!CanPay(price)) return;
    const PendingPurchases::Purchase purchase{.s_cID = cID, .i_gems = GemsOf(price)};
    Buy(
        purchase, [this, cID](Action success, Failure fail) { m_cs->BuyChar(cID, success, fail); },
        [this, cID, price, purchase, shown = std::move(shown)] {
            PlayerDataController::Instance->ReSetPlayerDataLanguage();
            if (m_cs->b_dryRun) PlayerData::Instance().UnlockChar(cID);
            Pay(price, purchase);
            SelectChar(cID);
            SelectSkin(GameUtils::DefaultSkin(cID));
            AnalyticsController::LogEvent("mp_buy_char_" + cID);
            shown();
        });
}

void UIController_MP::Char_Unlock(const std::string& cID) {
    BuyChar(cID, [this] { comp_char->CharUnlocked(); });
}

void UIController_MP::Skin_UnlockChar(const std::string& cID) {
    BuyChar(cID, [this] { comp_skin->UnlockedChar(); });
}

// --- energy for a video

void UIController_MP::RefillForVideo(const std::string& cID, const char* event, Action shown) {
    if (IsRequesting()) return;
    const CharData* character = PlayerData::Instance().GetCharData(cID);
    if (!Ensure(character, "Char Locked")) return;
    if (!Ensure(character->i_energyLeft < GameSettings::Instance().GetMaxCharEnergy(), "Already full energy")) return;
    const auto refill = [this, cID, shown = std::move(shown)] {
        SendRequest([this, cID](Action success, Failure fail) { m_cs->RefillEnergy(cID, success, fail); },
                    [this, cID, shown] {
                        PlayerDataController::Instance->ReSetPlayerDataLanguage();
                        if (m_cs->b_dryRun) PlayerData::Instance().FullyRefillCharEnergy(cID);
                        PlayerData::SaveAndWrite();
                        shown();
                    });
    };
    if (ClientServerController::IsRewardPending(cID)) return refill();
    WatchVideo(this, [this, cID, event, refill] {
        AnalyticsController::LogEvent("_ads_refill_energy");
        AnalyticsController::LogEvent(event);
        refill();
    });
}

void UIController_MP::Char_RefillEnergy(const std::string& cID) {
    RefillForVideo(cID, "mp_refill_char_page", [this] { comp_char->CharRefilledEnergyByAd(); });
}

void UIController_MP::Skin_RefillEnergy(const std::string& cID) {
    RefillForVideo(cID, "mp_refill_skin page", [this] { comp_skin->CharRefilledEnergyByAd(); });
}

// --- skins

void UIController_MP::Skin_Buy(const std::string& sID, bool /*popup*/) {
    const std::string cID = s_lastSelectedChar;
    if (!Ensure(PlayerData::Instance().IsCharSkinLocked(cID, sID), "Already unlocked skin")) return;
    if (!GameUtils::IsCharOwned(cID) || IsRequesting()) return;
    const PriceData price = PriceController::GetCharSkinPrice(cID, sID);
    if (!CanPay(price)) return;
    const PendingPurchases::Purchase purchase{.s_cID = cID, .s_skin = sID, .i_gems = GemsOf(price)};
    Buy(
        purchase, [this, sID](Action success, Failure fail) { m_cs->BuySkin(sID, success, fail); },
        [this, cID, sID, price, purchase] {
            if (m_cs->b_dryRun) PlayerData::Instance().UnlockCharSkin(cID, sID);
            Pay(price, purchase);
            Skin_SelectSkin(sID);
            comp_skin->UnlockedSkin(cID, sID);
        });
}

void UIController_MP::Skin_AD(const std::string& sID, bool popup) {
    const std::string cID = s_lastSelectedChar;
    PlayerData& player = PlayerData::Instance();
    if (!Ensure(player.IsCharSkinLocked(cID, sID), "Already unlocked skin") || IsRequesting()) return;
    const PriceData price = PriceController::GetCharSkinPrice(cID, sID);
    if (!Ensure(price.type == PriceType::AD, "Skin is not unlocked by ads")) return;

    const auto answered = [this, cID, sID, price] {
        PlayerData& record = PlayerData::Instance();
        const int watched = record.GetCurrentAdCount(price.s_adKey);
        if (m_cs->b_dryRun) record.UpdateAdCount(price.s_adKey, std::clamp(watched + 1, 0, price.i_adCount));
        const bool isPaid = record.GetCurrentAdCount(price.s_adKey) >= price.i_adCount;
        if (!isPaid && record.IsCharSkinLocked(cID, sID)) {
            PlayerData::SaveAndWrite();
            return comp_skin->WatchedAd();
        }
        if (m_cs->b_dryRun) record.UnlockCharSkin(cID, sID);
        PlayerData::SaveAndWrite();
        Skin_SelectSkin(sID);
        comp_skin->UnlockedSkin(cID, sID);
        AnalyticsController::LogEvent("mp_watch_ads_skin_" + sID);
    };
    const auto ask = [this, sID, answered] {
        SendRequest([this, sID](Action success, Failure fail) { m_cs->WatchAdFor(sID, success, fail); }, answered);
    };
    const auto watched = [this, sID, popup, ask] {
        AnalyticsController::LogEvent("_ads_get_skin");
        AnalyticsController::LogEvent(popup ? "mp_watch_ads_skin_popup" : "mp_watch_ads_skin_self");
        ask();
    };
    if (ClientServerController::IsRewardPending(sID)) return ask();
    if (player.GetCurrentAdCount(price.s_adKey) >= price.i_adCount) {
        Log::Warning("Skin already unlocked by ad");
        return watched();
    }
    WatchVideo(this, watched);
}

// --- films and store

// Built-in films work offline; web pages need a connection.
void UIController_MP::Char_SkillPreview(const std::string& ytID) {
    if (!WebViewHandler::IsID(ytID)) return;
    if (!WebViewHandler::HasFilm(ytID) && WebViewHandler::HasPages()) {
        return UIController_Global::Instance->WithConnection([ytID] { WebViewHandler::OpenPage(ytID); });
    }
    WebviewComponent::Instance->InitVideo(ytID, [this] { Char_SkillPreview_Close(); });
    uiMain()->AddViewOnTop(UIView::Webview);
}
void UIController_MP::Char_SkillPreview_Close() { uiMain()->RemoveAllViews(UIView::Webview); }

void UIController_MP::Char_GoToAppStore(const std::string& cID) {
    Desktop::OpenAddress(ResourceController::Instance->GetGameStoreURL(GameSettings::Instance().GetGameIDOfChar(cID)));
}
void UIController_MP::Skin_GoToAppStore() { Char_GoToAppStore(s_lastSelectedChar); }
