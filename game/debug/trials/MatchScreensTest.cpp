/*
 * Binds debug commands that bring the match screens up with made-up data. A command that shows a
 * screen first checks that both controllers exist. If its screen is already on top, it is played
 * again after a wait; otherwise all views are removed and the screen is opened. The commands going
 * through WithCharacterScreen and WithSkinScreen wait in both cases, because their action needs a
 * screen that is already up. Lessons are reset by deleting keys from Preferences.
 */
#include "game/debug/trials/MatchScreensTest.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/motion/Timeline.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Result_Lvl.h"
#include "game/screens/matches/MPComponent_Result_Place.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(test);

namespace {

constexpr const char *CHARACTER_ID = "c1", *SKIN_ID = "s1_1";
// Deleting a key resets its lesson: d_tut deletes the first, d_tut2 the second and d_tut3 both.
constexpr const char *CHAR_LESSON_KEY = "tut_mp_char_done", *SKIN_LESSON_KEY = "tut_mp_skin_done";

// Has to succeed before Menus, IsOnTop or Open is called, since these dereference the instances
// unchecked.
bool HasMatchScreens() {
    return Ensure(UIController_MP::Instance && UIController::Instance, "test: the scene of matches isn't there");
}
UIController_MP& Menus() { return *UIController_MP::Instance; }

// The smallest rise, from level 1 to level 2.
ResultData LevelUpResult() {
    ResultData data;
    data.i_orgLvl = 1;
    data.i_curLvl = 2;
    return data;
}

}  // namespace

void test::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("d_removeView", this, &test::d_removeView);
    binder.Method("d_debug", this, &test::d_debug);
    binder.Method("d_cpl", this, &test::d_cpl);
    binder.Method("d_cpu", this, &test::d_cpu);
    binder.Method("d_cpr", this, &test::d_cpr);
    binder.Method("d_unlockedSkin", this, &test::d_unlockedSkin);
    binder.Method("d_refill", this, &test::d_refill);
    binder.Method("d_unlockedChar", this, &test::d_unlockedChar);
    binder.Method("d_win", this, &test::d_win);
    binder.Method("d_lose", this, &test::d_lose);
    binder.Method("d_tut", this, &test::d_tut);
    binder.Method("d_tut2", this, &test::d_tut2);
    binder.Method("d_tut3", this, &test::d_tut3);
}

bool test::IsOnTop(UIView view) { return UIController::Instance->currentViewEnum() == view; }

// The other views are removed first, so the new one is the only view left and IsOnTop can find it
// when a delayed action runs.
void test::Open(UIView view) {
    UIController::Instance->RemoveAllViews();
    UIController::Instance->AddViewOnTop(view, false, false);
}

// Each call starts a sequence of its own, so a command given twice within the wait also runs its
// action twice.
void test::Later(UIView view, Action action) {
    constexpr double WAIT_SECONDS = 3;
    Sequence().SetTarget(this).AppendInterval(WAIT_SECONDS).AppendCallback([view, action] {
        // Checked again after the wait, because the scene may have been left or another view
        // opened in the meantime. The action is then dropped.
        if (UIController_MP::Instance && UIController::Instance && IsOnTop(view)) action();
    });
}

// --- for screens that aren't on top yet

void test::WithCharacterScreen(Action action) {
    if (!HasMatchScreens()) return;
    // A screen that is already on top isn't initialized again, so it keeps the character it shows,
    // which may be another than CHARACTER_ID.
    if (!IsOnTop(UIView::MP_Char)) {
        Open(UIView::MP_Char);
        Menus().comp_char->Init(CHARACTER_ID);
    }
    Later(UIView::MP_Char, std::move(action));
}

void test::WithSkinScreen(Action action) {
    if (!HasMatchScreens()) return;
    if (!IsOnTop(UIView::MP_Skin)) {
        Open(UIView::MP_Skin);
        Menus().comp_skin->Init(MPType::Public, CHARACTER_ID, SKIN_ID);
    }
    Later(UIView::MP_Skin, std::move(action));
}

void test::d_cpl() {
    WithCharacterScreen([] { Menus().comp_char->CharLvledUp(); });
}
void test::d_cpu() {
    WithCharacterScreen([] { Menus().comp_char->CharUnlocked(); });
}
void test::d_cpr() {
    WithCharacterScreen([] { Menus().comp_char->CharRefilledEnergyByAd_Test(); });
}
void test::d_unlockedSkin() {
    WithSkinScreen([] { Menus().comp_skin->UnlockedSkin(CHARACTER_ID, SKIN_ID); });
}
void test::d_refill() {
    WithSkinScreen([] { Menus().comp_skin->CharRefilledEnergyByAd_Test(); });
}
void test::d_unlockedChar() {
    WithSkinScreen([] { Menus().comp_skin->UnlockedChar(); });
}
void test::d_tut2() {
    // Deleted before the scene is checked, so the lesson is reset even if no screen can be shown.
    Preferences::Delete(SKIN_LESSON_KEY);
    WithSkinScreen([] { Menus().comp_skin->Tutorial_Start(); });
}

// --- opened immediately, or played again

void test::d_debug() {
    if (!HasMatchScreens()) return;
    if (IsOnTop(UIView::MP_Result_Lvl)) {
        // The view isn't opened again here, so the steps of showing it are called by hand: first
        // the data, then FinishShow.
        return Later(UIView::MP_Result_Lvl, [] {
            Menus().comp_result_lvl->Init(LevelUpResult());
            Menus().comp_result_lvl->FinishShow();
        });
    }
    // The result is set before the view opens, unlike the other screens here, which are
    // initialized after opening.
    Menus().comp_result_lvl->Init(LevelUpResult());
    Open(UIView::MP_Result_Lvl);
}

void test::ShowPlace(int place) {
    if (!HasMatchScreens()) return;
    if (IsOnTop(UIView::MP_Result_Place)) {
        // The place is captured by value, as the action runs long after this function has
        // returned.
        return Later(UIView::MP_Result_Place, [place] {
            Menus().comp_result_place->Init(place, false);
            Menus().comp_result_place->OnBeginShow();  // the next screen follows
            Menus().comp_result_place->FinishShow();
        });
    }
    Open(UIView::MP_Result_Place);
    Menus().comp_result_place->Init(place, false);
}
// First place is the win, fourth place the defeat.
void test::d_win() { ShowPlace(1); }
void test::d_lose() { ShowPlace(4); }

void test::d_tut() {
    Preferences::Delete(CHAR_LESSON_KEY);
    if (!HasMatchScreens()) return;
    if (IsOnTop(UIView::MP_Char)) {
        // Initialized anew, unlike in WithCharacterScreen, so the screen returns to CHARACTER_ID
        // before FinishShow runs.
        return Later(UIView::MP_Char, [] {
            Menus().comp_char->Init(CHARACTER_ID);
            Menus().comp_char->FinishShow();
        });
    }
    Open(UIView::MP_Char);
    Menus().comp_char->Init(CHARACTER_ID);
}

// --- the others

void test::d_removeView() {
    if (HasMatchScreens()) Menus().Game_ReturnMPMain();
}

// Shows nothing and therefore works without the match scene.
void test::d_tut3() {
    Preferences::Delete(CHAR_LESSON_KEY);
    Preferences::Delete(SKIN_LESSON_KEY);
}
