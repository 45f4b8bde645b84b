#pragma once

#include "engine/base/Event.h"

// The last step of a frame before drawing, in this order: labels, marked grids and tables, anchors, anchored rects,
// panels. Each element first checks whether anything it depends on has changed; see LayoutList.h.
class Layout {
public:
    // Raised one frame after the screen size has changed, for rects that are laid out only when enabled.
    static inline Event<> OnScreenResized{"Layout.OnScreenResized"};

    // The steps of a layout run.
    static inline Event<> OnLabels, OnAnchors, OnRects, OnPanels;

    // Called by Frame. Code that needs the result immediately may call it too.
    static void Run();

    // Marks an element that arranges its children for the next run.
    class Element {
    public:
        virtual ~Element();
        virtual void Reposition() = 0;

    protected:
        void Mark();
        void Unmark();

    private:
        friend class Layout;
        bool b_isMarked = false;
    };

    // Incremented with each run.
    static int RunCount() { return i_runCount; }

private:
    static void LayOutMarked();
    static inline int i_runCount = 0;
};
