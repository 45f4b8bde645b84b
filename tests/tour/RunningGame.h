#pragma once

#include "tests/tour/Shapes.h"

class GameController;
class UIController;

// The complete game in this process, without network and with a manual clock. The data folder must be open already.
struct RunningGame {
    // Starts on the title, without the lesson. A window is only needed for pictures.
    static void Start(bool hasWindow);
    static void Relaunch();  // as if the player had closed the game and started it again

    static void Settle();        // runs frames until the screens rest
    static void WaitForScene();  // of a country that is being loaded
    static void SetWindow(Shapes::Size size);
    static void ShowBanner();      // advertising, where the open screen has room for it
    static void ShowOffers();      // the present and a video, in the column of the title and of games
    static void EndVideos();       // other dialogs would follow
    static void BackToTheTitle();  // from everywhere, also from a game

    static GameController& Session();
    static UIController& Screens();
};
