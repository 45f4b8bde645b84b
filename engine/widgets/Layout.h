#pragma once

#include "engine/base/Event.h"

class Anchor;
class Label;
class Panel;
class WidgetRect;

// The frame's last step before the picture, in this order: labels, marked grids and tables, anchors,
// anchored rects, panels. Everything looks first whether something it depends on changed.
class Layout {
public:
    // Raised one frame after a new size of the screen was seen: rects that are laid out only when
    // enabled listen.
    static inline Event<> OnScreenResized{"Layout.OnScreenResized"};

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

    // Those that are laid out only when enabled, and after a new size of the screen.
    static void UpdateRestingAnchors();
    // Grows with each run.
    static int RunCount() { return i_run; }

    // While switched on, each of these is looked at in every run.
    template <class T>
    static void Add(T& one);
    template <class T>
    static void Remove(T& one);

private:
    template <class T>
    struct List;
    static void LayOutMarked();
    static inline int i_run = 0;
};
