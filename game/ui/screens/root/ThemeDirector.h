#pragma once

#include "engine/scene/Component.h"

struct ThemeChange;

// Leads screens and session through a change of place: ThemeController says when, this says what. It lives with
// the shared screens and outlives every theme.
class ThemeDirector : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Confirm();
    void LeaveScene(const ThemeChange& change);
    void AttachSkyPanel();
    void ResetSession(const ThemeChange& change);
    void EnterScene(const ThemeChange& change);
    void TakeOverViews();
    void AskForTickets(int needed);
};
