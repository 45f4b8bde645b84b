#pragma once

#include "engine/base/Event.h"

class Anchor;
class Label;
class Panel;
class WidgetRect;

// The frame's last step before the picture, in this order: marked grids and tables, anchors, panels,
// letters. Everything looks first whether something it depends on changed.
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

private:
    friend class Anchor;
    friend class Label;
    friend class Panel;
    friend class WidgetRect;
    template <class T> struct List;
    template <class T> static List<T>& ListOf();
    template <class T> static void Add(T& one);
    template <class T> static void Remove(T& one);
};
