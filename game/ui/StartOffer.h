#pragma once

#include "game/ui/UIView.h"

// Offers at the start of a classic game. They stand beside the board, which can be played: a swipe declines them and is
// already the first move.
constexpr bool IsStartOffer(UIView view) { return view == UIView::Headstart_DC || view == UIView::Headstart_Upgrade; }

// Whether a game alone is being played, given the view on top. All others cover the board or ask something about it.
constexpr bool IsGamePlayed(UIView top) { return top == UIView::Game || IsStartOffer(top); }
