/*
 * Holds the publisher's tables as compile-time pairs of an event name and a key list, which the
 * functions of VantorController pass to its Report together with their values. Report hands out
 * the values by position, not by key name, so a key list and the arguments of its function must be
 * changed together. The two automatic keys may stand anywhere and take no argument; where one is
 * left out of a list, the event goes without it.
 */
#pragma once

#include <string_view>

// A report table of the publisher: its name and its keys in order. "uptime" and "network" are filled in automatically.
struct VantorTable {
    // Keys are separated by exactly one space: a second one would give an empty key that uses up a
    // value and shifts the rest. Both views must refer to text that outlives the table, as the
    // literals below do.
    std::string_view s_name, s_keys;
};

// All report tables. Some names are misspelt, because the publisher uses them like this.
namespace VantorConstants {

// --- location in the game
inline constexpr VantorTable ONLINE_TIME{"Ostramere_onlinetime", "uptime network mode duration"};
// The value comes before the time here, and the network state isn't sent.
inline constexpr VantorTable ENTER_HOMEPAGE{"Ostramere_homepage", "pageshow uptime"};
inline constexpr VantorTable BEGIN_MODE{"Ostramere_mode", "uptime network mode action"};
// Takes whole seconds; UpGameTime sends it at each pause, resume or end that follows more than a
// second of play.
inline constexpr VantorTable GAME_DURATION{"Ostramere_game_duration", "uptime network duration"};
// Numbers the modes differently from the location tables above: 2 is stages and 3 match here, the
// reverse there.
inline constexpr VantorTable MODE_DURATION{"Ostramere_mode_duration", "uptime network mode subpage duration"};

// --- classic game
inline constexpr VantorTable ACHIEVEMENT_SCORE{"Ostramere_singlemode_score", "uptime score scene board"};
// ReportToolsUsage sends this one for the mode "single" and TOOLS_USAGE_STAGE for other modes, so
// the stage is left out.
inline constexpr VantorTable TOOLS_USAGE_SINGLE{"Ostramere_theme_tools", "uptime tools gems"};
// A call with 2 in classic mode gives endcard 2 and source 1; the network state goes between them.
inline constexpr VantorTable END_GAME_PANEL{"Ostramere_endcard", "uptime endcard network source"};

// --- head starts, trials, theme selection
inline constexpr VantorTable HEADSTART_READY{"Ostramere_headstart_ready",
                                             "uptime network five theme highbuilding diamond"};
inline constexpr VantorTable HEADSTART_SHOW{"Ostramere_headstart_show", "uptime network headstartshow"};
inline constexpr VantorTable HEADSTART_CLICK{"Ostramere_headstart_click", "uptime network headstartclick"};
inline constexpr VantorTable TRAIL_END_SHOW{"Ostramere_endcard_show", "uptime network endcardshow"};
inline constexpr VantorTable TRAIL_END_CLICK{"Ostramere_endcard_click", "uptime network clicktype clickitem"};
// The source is the label CurtTrailEndBuySource, which keeps its last value, so it must be right
// before each purchase is reported.
inline constexpr VantorTable TRAIL_END_BUY_RESULR{"Ostramere_endcard_buyresult",
                                                  "uptime network buyitem buyresult source"};
inline constexpr VantorTable EXPAND_PANEL_SHOW{"Ostramere_themechoose_show", "uptime network boardshow"};
inline constexpr VantorTable EXPAND_PANEL_CLICK{"Ostramere_themechoose_click", "uptime network clickitem"};

// --- themes. The key of the first one is "upgrade_" and the theme's code
inline constexpr std::string_view EVENT_UPGRADE_THEME = "Ostrameretheme";
// Sent right after EVENT_UPGRADE_THEME for the same attempt. The theme is a number here, whereas
// that event carries its code in the key, such as "upgrade_US".
inline constexpr VantorTable EVENT_UPGRADE_THEME_CLICKRESULT{"Ostramere_upgrade_clickresult",
                                                             "uptime network theme clicklevel clickresult"};
inline constexpr VantorTable EVENT_UPGRADE_THEME_CLICK{"Ostramere_upgrade_click", "uptime network theme clicklevel"};
inline constexpr VantorTable EVNET_UPGRADE_THEME_SHOW{"Ostramere_upgradetheme_show", "uptime network theme level"};
// The key buy_type receives the number of the theme, and times the count i_themesForTickets from
// ReportFacts.
inline constexpr VantorTable STAGE_TICKET_BUY_THEME{"Ostramere_stage_tickets_buy", "uptime result buy_type times gems"};

// --- stages
inline constexpr VantorTable STAGE_SELECT{"Ostramere_stage_select", "uptime click status source network"};
inline constexpr VantorTable STAGE_ENTER_CLICK{"Ostramere_stage_enter", "uptime click source"};
// The key number receives i_stagePlays, and staytime the seconds rounded to the nearest whole
// number: 42.6 becomes 43.
inline constexpr VantorTable EVENT_STAGE_INFO{"Ostramere_stage_info", "uptime stage number status staytime score"};
// Has the same name as the next table but no gems, so the two differ only in their keys.
// ReportStateTools sends it in stage mode alone.
inline constexpr VantorTable EVENT_STAGE_TOOLS{"Ostramere_stage_tools", "uptime tools stage"};
inline constexpr VantorTable TOOLS_USAGE_STAGE{"Ostramere_stage_tools", "uptime tools stage gems"};
inline constexpr VantorTable STAGE_REWARD{"Ostramere_stage_reward", "uptime stage times reward numbers"};
inline constexpr VantorTable STAGE_TICKET_SHOW{"Ostramere_stage_tickets_show", "uptime pageshow"};
inline constexpr VantorTable STAGE_TICKET_CLICK{"Ostramere_stage_tickets_click", "uptime click"};
// The key times receives the counter i_gameoverShowTimes, so SetGameOverShowTimes has to run
// before this report if the new screen is to count.
inline constexpr VantorTable STAGE_GAME_OVER_SHOW{"Ostramere_stage_gameover_show", "uptime pageshow times network"};
inline constexpr VantorTable STAGE_GAME_OVER_CLICK{"Ostramere_stage_gameover_click", "uptime click times"};
// The source comes from the label CurtBuyHeartSource, not from an argument.
inline constexpr VantorTable STAGE_GAME_BUY_HEART{"Ostramere_stage_gameover_buy", "uptime result buy_type source"};
inline constexpr VantorTable STAGE_GAME_EXIT_SHOW{"Ostramere_stage_leave_show", "uptime pageshow"};
inline constexpr VantorTable STAGE_GAME_EXIT_CLICK{"Ostramere_stage_leave_click", "uptime click"};
inline constexpr VantorTable STAGE_TOP_CLICK{"Ostramere_stage_top", "uptime click source"};
// The status tells whether a video is there: 1 if so, otherwise 2. The same goes for
// STAGE_LACKHEART_SHOW.
inline constexpr VantorTable STAGE_SUCCEED_SHOW{"Ostramere_stage_success_show", "uptime pageshow network status"};
inline constexpr VantorTable STAGE_SUCCEED_CLICK{"Ostramere_stage_success_click", "uptime click"};
inline constexpr VantorTable STAGE_LACKHEART_SHOW{"Ostramere_nohearts_show", "uptime pageshow network status"};
inline constexpr VantorTable STAGE_LACKHEART_CLICK{"Ostramere_nohearts_click", "uptime click"};
inline constexpr VantorTable HEART_RECOVER{"Ostramere_hearts_recover", "uptime network number"};

// --- shop and purchases
inline constexpr VantorTable SHOP_ICON_GUIDE{"Ostramere_shop_icon_guide", "uptime guide_show"};
inline constexpr VantorTable SHOP_ICON_SHOW{"Ostramere_shop_icon_show", "uptime shop_show icontype network"};
inline constexpr VantorTable SHOP_ICON_CLICK{"Ostramere_shop_icon_click", "uptime click network"};
inline constexpr VantorTable SHOP_DETAIL{"Ostramere_shop_detail", "uptime network showtype level"};
inline constexpr VantorTable SHOP_BUY{"Ostramere_shop_buy", "uptime click level times gems status network"};
// The source comes first and is the label NoAdsSource; the function's own argument becomes the
// action.
inline constexpr VantorTable SHOP_REMOVE_ADS{"Ostramere_noads", "uptime network source action"};
inline constexpr VantorTable SHOP_GEM_BUY{"Ostramere_gems_buy", "uptime result buy_type"};
inline constexpr VantorTable SHOP_DAILYSELECTION_SHOW{"Ostramere_shop_dailyselection_show", "uptime network isshow"};
// Deals are counted from 1 here: index 0 is sent as 1. The result table below does the same.
inline constexpr VantorTable SHOP_DAILYSELECTION_CLICK{"Ostramere_shop_dailyselection_click",
                                                       "uptime network clickitem"};
inline constexpr VantorTable SHOP_DAILYSELECTION_CLICKRESULT{"Ostramere_shop_dailyselection_clickresult",
                                                             "uptime network clickitem clickresult"};
inline constexpr VantorTable DAILYSELECTION_SHOW{"Ostramere_dailyselection_show", "uptime network scenes"};
inline constexpr VantorTable DAILYSELECTION_CLICK{"Ostramere_dailyselection_click", "uptime network source"};
inline constexpr VantorTable STARPACK_SHOW{"Ostramere_starterpack_show", "uptime network isshow"};
inline constexpr VantorTable STARPACK_CLICK{"Ostramere_starterpack_click", "uptime network clickitem"};
inline constexpr VantorTable STARPACK_BUYRESULT{"Ostramere_starterpack_buyresult", "uptime network buyresult"};

// --- advertisements
inline constexpr VantorTable ADS_REWARD{"Ostramere_rewarded", "uptime network scene action removeads adnetwork"};
inline constexpr VantorTable INTERSTITIAL{"Ostramere_interstitial", "uptime network scene action adnetwork"};

// --- saucer and wheels
inline constexpr VantorTable UFO_SHOW{"Ostramere_ufo", "uptime ufo network paneltype source"};
// The key ufoclose receives the action, of which closing is only one: 0 is sent when the panel is
// shown.
inline constexpr VantorTable UFO_PANEL{"Ostramere_ufopanel", "uptime ufopaneltype ufoclose network source"};

// --- world map
inline constexpr VantorTable WORLD_ENTER_SHOW{"Ostramere_worldmap_enter_show", "uptime network scenes"};
inline constexpr VantorTable WORLD_ENTER_CLICK{"Ostramere_worldmap_enter_click", "uptime network source"};
inline constexpr VantorTable WORLDMAP_SHOW{"Ostramere_worldmap_show", "uptime network areashow iscollect"};
inline constexpr VantorTable WORLDMAP_CLICK{"Ostramere_worldmap_click", "uptime network areaclick"};
inline constexpr VantorTable WORLDMAP_COLLECT_SHOW{"Ostramere_worldmap_collect_show", "uptime network showad"};
inline constexpr VantorTable WORLDMAP_COLLECT_CLICK{"Ostramere_worldmap_collect_click", "uptime network clickitem"};

// --- daily sign-in
inline constexpr VantorTable CHECKIN_ENTER{"Ostramere_checkin_enter", "uptime network action"};
inline constexpr VantorTable CHECKIN_SHOW{"Ostramere_checkin_show", "uptime network source day redeem doublevideo"};
inline constexpr VantorTable CHECKIN_CLICK{"Ostramere_checkin_click", "uptime network day clickitem"};

// --- milestone draws
inline constexpr VantorTable ACHIEVEMENT_NEW_ICONSHOW{"Ostramere_achievement_new_iconshow", "uptime iconshow"};
// The key click is fixed at 1; the argument of ReportAchiNewIconClick goes to numbers.
inline constexpr VantorTable ACHIEVEMENT_NEW_ICONCLICK{"Ostramere_achievement_new_iconclick", "uptime click numbers"};
inline constexpr VantorTable ACHIEVEMENT_NEW_SHOW{"Ostramere_achievement_new_show",
                                                  "uptime network numbers status free source"};
inline constexpr VantorTable ACHIEVEMENT_NEW_REFRESHSHOW{"Ostramere_achievement_new_refreshshow",
                                                         "uptime refreshshow network"};
inline constexpr VantorTable ACHIEVEMENT_NEW_REFRESHCLICK{"Ostramere_achievement_new_refreshclick", "uptime click"};
inline constexpr VantorTable ACHIEVEMENT_NEW_CLICK{"Ostramere_achievement_new_clcik", "uptime click source"};

// --- only used by developers
inline constexpr VantorTable ACHIEVEMENT_CARD_SHOW{"Ostramere_Level_card_show", "cardshow gems uptime network status"};
// The key click receives gemMult, the value that goes to gems in the table above.
inline constexpr VantorTable ACHIEVEMENT_CARD_CLICK{"Ostramere_Level_card_click", "uptime click"};
inline constexpr VantorTable ACTIVE{"Ostramere_games_gameshow", "uptime network survival_time type1 firstplay"};
// Both keys are automatic, so Report is called with an empty list of values.
inline constexpr VantorTable SERVICE_AVTIVE{"Ostramere_vantor_sactive", "uptime network"};

}  // namespace VantorConstants
