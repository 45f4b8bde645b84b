#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Event.h"

#include <array>
#include <string_view>

// All views of the game and the typed clicks of its buttons. The name of a member is the key of its view in scene
// files. Add new members at the end: their values must not change.
// clang-format off
#define UI_VIEWS(VIEW)                                                                             \
    VIEW(Start) VIEW(Settings) VIEW(Game) VIEW(GameOver) VIEW(Gallery)                             \
    VIEW(Result) VIEW(IAP) VIEW(Wheel) VIEW(UFO_IAP) VIEW(UFO_Gem)                                 \
    VIEW(Popup_Gem) VIEW(Popup) VIEW(Gallery_Info) VIEW(CP_Quit) VIEW(Popup_Rating)                \
    VIEW(Popup_Comment) VIEW(Settings_Language) VIEW(Game_mp) VIEW(Daily_Reward)                   \
    VIEW(Elim_Result) VIEW(Surv_Char) VIEW(MP_Search) VIEW(Surv_Result) VIEW(Surv_Reward)          \
    VIEW(MP_Start) VIEW(MP_Top) VIEW(MP_Main) VIEW(MP_Char) VIEW(MP_Lobby)                         \
    VIEW(MP_Result_Place) VIEW(MP_Result) VIEW(MP_Result_Char) VIEW(MP_Result_Lvl) VIEW(MP_Skin)   \
    VIEW(MP_Join) VIEW(Webview) VIEW(Connecting) VIEW(Logging_In) VIEW(MP_WinBonus)                \
    VIEW(Achievement) VIEW(Popup_MP) VIEW(TOP1) VIEW(Theme) VIEW(Theme_Loading)                    \
    VIEW(Theme_Loading_Game) VIEW(Headstart_DC) VIEW(Headstart_Upgrade) VIEW(Popup_Bundle)         \
    VIEW(Kesh_Achi_Building) VIEW(Kesh_Achi_Score) VIEW(Kesh_NewAchiDialog)                        \
    VIEW(Kesh_NewAchiLastChance) VIEW(Kesh_BuyBuilding) VIEW(Kesh_About)                           \
    VIEW(Kesh_StopCollectingDialog) VIEW(Kesh_Gift) VIEW(Kesh_About1) VIEW(Kesh_StageMap)          \
    VIEW(Kesh_Stage) VIEW(Kesh_Game_Over) VIEW(Kesh_Ticket) VIEW(Kesh_Describe)                    \
    VIEW(Headstart_Theme) VIEW(Kesh_Trial5_5) VIEW(DailySignIn) VIEW(Kesh_WorldMapPanel)           \
    VIEW(Kesh_BuildingUpgrade) VIEW(Kesh_NoItemLeft) VIEW(Kesh_SpecialOffer) VIEW(Kesh_Popup_2)    \
    VIEW(Kesh_UnlockTip) VIEW(Reorder_Building) VIEW(Kesh_Popup_ItemBuySus)                        \
    VIEW(Kesh_Popup_ContinueBuySus) VIEW(Kesh_Supercharge) VIEW(Leaderboard) VIEW(Share)           \
    VIEW(Consent)
// clang-format on

#define UI_VIEW_MEMBER(name) name,
#define UI_VIEW_NAME(name) #name,

enum class UIView { UI_VIEWS(UI_VIEW_MEMBER) };
constexpr EnumNames<UIView> NamesOf(UIView) { return {UI_VIEWS(UI_VIEW_NAME)}; }

enum class UIBtn { Back, Generic };
constexpr EnumNames<UIBtn> NamesOf(UIBtn) { return {"Back", "Generic"}; }

#undef UI_VIEW_MEMBER
#undef UI_VIEW_NAME

// Names for logged events.
namespace EventTrace {
template <>
inline std::string Describe(const UIView& view) {
    return std::string(NamesOf(view)[view]);
}
template <>
inline std::string Describe(const UIBtn& button) {
    return std::string(NamesOf(button)[button]);
}
}  // namespace EventTrace
