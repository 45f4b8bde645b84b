#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>

class GameController;
class SkyPlate;
struct ThemeChange;

// Updates screens and session during a theme change. ThemeController decides when each phase happens. This object
// belongs to the root scene and survives theme changes.
class ThemeDirector : public Component {
public:
    static inline Ref<ThemeDirector> Instance;
    // The theme of a stage has been loaded: starts the stage, and later moves its goals into place.
    static inline Event<> OnStageHandedOver{"ThemeDirector.OnStageHandedOver"};
    static inline Event<> OnStageEntered{"ThemeDirector.OnStageEntered"};

    // The player selected a theme. Asks first if a game would be lost; selecting the current theme returns to the game.
    // With "Pure", only the scene is changed.
    void Theme_Change(const std::string& t, bool switchMapPure);
    void Theme_ChangeWithLevelMode(const std::string& t, bool loadingView);  // to the theme of a stage

    // --- theme selection screen (ThemeDirectorBuying.cpp)
    void Theme_UnlockFree(std::string t);  // unlocks a theme for free and loads it
    void Theme_Buy_Coin(std::string t);
    void Theme_Buy_Ticket(std::string t);

    static bool CheckThemeTrial();  // true: no trial is running, the player owns the theme
    // Returns to the theme used before the trial. False: no trial is running.
    static bool LeaveTrial(bool toTitle);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    bool AnswerLeaveTrial(bool toTitle) { return LeaveTrial(toTitle); }
    bool ReturnToOwnCountry(std::function<void()> next);  // UIController::OnReturnToOwnCountry
    void CoverWithClouds(const std::string& theme);
    void LeaveScene(const ThemeChange& change);
    void AttachSkyPanel();
    void ResetSession(const ThemeChange& change);
    static void HandOverStage(GameController& session);
    void EnterScene(const ThemeChange& change);
    void RestoreViews();
    void ShowNotEnoughTickets(int needed);
    Routine RaiseStageEntered();

    Ref<SkyPlate> m_titleSky;
};
