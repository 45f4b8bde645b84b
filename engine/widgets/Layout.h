#pragma once

#include "engine/base/Event.h"

// The frame's last step before the picture, in this order: labels, marked grids and tables, anchors,
// anchored rects, panels. Everything looks first whether something it depends on changed. What is laid out
// listens to its own step and knows which of its kind are on; see Followers.h.
class Layout {
public:
    // Raised one frame after a new size of the screen was seen: rects that are laid out only when
    // enabled listen.
    static inline Event<> OnScreenResized{"Layout.OnScreenResized"};

    // The steps of a run.
    static inline Event<> OnLabels, OnAnchors, OnRects, OnPanels;

    // Called by the frame. Code that needs the result at once may call it too.
    static void Run();

    // Something that lays out its children, in the next run.
    class Marked {
    public:
        virtual ~Marked();
        virtual void Reposition() = 0;

    protected:
        void Mark();
        void Unmark();

    private:
        friend class Layout;
        bool b_isMarked = false;
    };

    // Grows with each run.
    static int RunCount() { return i_run; }

private:
    static void LayOutMarked();
    static inline int i_run = 0;
};
