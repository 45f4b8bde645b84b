#pragma once

#include "game/model/player/GameSettings.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <string>
#include <vector>

class FlightsPage;
class Label;
class TileViewController_Ghost;

// The scene "effects": a large board, three small ones and every effect that can happen on them. Raises the same events
// as the game.
//   call Effects.Play bomb              see EffectsGallery.cpp for the names
//   call Effects.Play Heart             flying rewards, on a separate page
//   call Effects.Raise "OnFlaskA p3 0 0 p1"
class EffectsGallery : public UIViews {
public:
    void Play(std::string name);    // on the selected board, on one or several cells
    void Raise(std::string event);  // a match event with its arguments

    void ShowPage(std::string name);  // "Flights", "Renderers"; empty: the boards

    // --- each call selects the next value
    void NextSeat();  // the board for the effects
    void ToggleMany();
    void ToggleSpeed();
    void ToggleQuality();
    void NextSky() { SetSky((i_sky + 1) % 9); }
    void SetSky(int moment);  // index from 0 to 8

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void FillBoards();
    void FillSmall(TileViewController_Ghost& board, const std::string& player);
    void AddPlayers();  // adds four players, one per board
    void PlayAt(const std::string& name, int x, int y);
    void ShowState();

    GameSettings m_settings;
    std::vector<Ref<TileViewController_Ghost>> l_boards;  // for the seats 2 to 4
    Ref<SceneObject> m_counter;                           // target of flying gems
    Ref<SceneObject> m_pages;                             // shown in front of the boards
    Ref<FlightsPage> m_flights;
    Ref<Label> lb_state;
    int i_seat = 0, i_sky = 1;
    bool b_playsMany = false, b_slow = false;
};
