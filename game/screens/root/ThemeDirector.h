#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>

class GameController;
class SkyPlate;
struct ThemeChange;

// Leads screens and session through a change of place: ThemeController says when, this says what. It lives with
// the shared screens and outlives every theme.
class ThemeDirector : public Component {
public:
    static inline Ref<ThemeDirector> Instance;
    // The country of a stage is there: the new session wants the stage, later its aims go to their places.
    static inline Event<> OnStageHandedOver{"ThemeDirector.OnStageHandedOver"};
    static inline Event<> OnStageEntered{"ThemeDirector.OnStageEntered"};

    // The player chose a country. Asks first when a game would be lost; for the present one it leads back to the
    // game. "Pure" changes the scene alone.
    void Theme_Change(const std::string& t, bool switchMapPure);
    void Theme_ChangeWithLevelMode(const std::string& t, bool loadingView);  // to the country of a stage

    // --- the selector (ThemeDirectorBuying.cpp)
    void Theme_UnlockFree(std::string t);  // a present: the way there begins at once
    void Theme_Buy_Coin(std::string t);
    void Theme_Buy_Ticket(std::string t);

    static bool CheckThemeTrial();  // true: none runs, the country is the player's own
    // Back to the country from before the trial. False: none runs.
    static bool LeaveTrial(bool toTitle);

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    bool AnswerLeaveTrial(bool toTitle) { return LeaveTrial(toTitle); }
    bool ReturnToOwnCountry(std::function<void()> next);  // UIController::OnReturnToOwnCountry
    void Confirm();
    void LeaveScene(const ThemeChange& change);
    void AttachSkyPanel();
    void ResetSession(const ThemeChange& change);
    static void HandOverStage(GameController& session);
    void EnterScene(const ThemeChange& change);
    void TakeOverViews();
    void AskForTickets(int needed);
    Routine ReplayStageEntry();

    Ref<SkyPlate> m_titleSky;
};
