#pragma once

// Steps of scenarios behind the button "Multiplayer".
void WaitForPictures();  // background threads load them
// Opens the multiplayer menu as a player would, but without a server; afterwards all characters are available.
void OpenMultiplayer();
