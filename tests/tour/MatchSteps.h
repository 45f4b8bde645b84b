#pragma once

// Steps of occasions that lie beyond the button "Multiplayer".
void AwaitPictures();  // threads of their own read them
void EnterMatches();   // as people go, but without a server; then all characters are on offer
