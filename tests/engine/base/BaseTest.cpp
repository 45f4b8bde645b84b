#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/base/EventDelegates.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

namespace {

struct Listener : Tracked {
    std::string* s_log = nullptr;
    char c_name = '?';
    void Hear() { *s_log += c_name; }
};

TEST(Rect, AreasWithoutACommonPartDontOverlap) {
    const Rect area{0, 0, 4, 4}, beside{4, 0, 4, 4}, apart{9, 9, 1, 1}, inside{1, 1, 2, 2};
    EXPECT_FALSE(area.Overlaps(beside));
    EXPECT_TRUE(area.Overlaps(inside));
    EXPECT_EQ(area.Intersection(apart).Area(), 0) << "two negative sides would have a positive area";
    EXPECT_EQ(area.Intersection(inside), inside);
    EXPECT_EQ(area.Union(apart), (Rect{0, 0, 10, 10}));
    EXPECT_EQ(area.Union({50, 50, 0, 3}), area) << "an empty one is ignored";
}

TEST(Event, ChangesWhileRaisingDontAffectTheCurrentCall) {
    std::string heard;
    Event<> event;
    Listener two, four;
    two.s_log = four.s_log = &heard;
    two.c_name = '2';
    four.c_name = '4';
    auto three = std::make_unique<Listener>();
    event.Add(&four, [&] {
        heard += '1';
        event.Remove(&two);
        if (event.Count() < 3) event.Add(&four, &Listener::Hear);
    });
    event.Add(&two, &Listener::Hear);
    event.Add(three.get(), [&] { heard += '3'; });
    three.reset();

    event();
    EXPECT_EQ(heard, "12");
    heard.clear();
    event();
    EXPECT_EQ(heard.substr(0, 2), "14");
}

TEST(Event, ReturnsTheLastResultAndCopiesCurrentListeners) {
    EventWithResult<int, int> event, other;
    Tracked owner;
    EXPECT_EQ(event(3), 0);
    other.Add(&owner, [](int value) { return value + 1; });
    event.AddAllOf(other);
    other.Add(&owner, [](int value) { return value + 2; });
    EXPECT_EQ(event(3), 4);
    EXPECT_EQ(other(3), 5);
}

TEST(EventDelegates, EntriesAddedDuringARunPrecedePersistentOnes) {
    std::string heard;
    EventDelegates list;
    bool added = false;
    list.Add([&] { heard += 'P'; }, true);
    list.Add([&] {
        heard += 'Q';
        if (!added) list.Add([&] { heard += 'R'; });
        added = true;
    });
    list.Run();
    list.Run();
    EXPECT_EQ(heard, "PQRQ");
}

TEST(EventDelegates, SurvivesTheDestructionOfItsOwnerByAnEntry) {
    int calls = 0;
    auto list = std::make_unique<EventDelegates>();
    list->Add([&] {
        ++calls;
        list.reset();
    });
    list->Add([&] { ++calls; });
    list->Run();
    EXPECT_EQ(calls, 2);
}

TEST(EventDelegates, AFailingEntryDoesntStopTheOthers) {
    int calls = 0;
    EventDelegates list;
    list.Add([] { throw std::runtime_error("broken"); }, true);
    list.Add([&] { ++calls; });
    EXPECT_THROW(list.Run(), std::runtime_error);  // the caller reports the error
    EXPECT_EQ(calls, 1);
    list.Run();
    EXPECT_EQ(calls, 2);
}

TEST(Ref, IsNullAfterDestructionEvenIfTheMemoryIsReused) {
    auto first = std::make_unique<Tracked>();
    Ref<Tracked> held = first.get();
    EXPECT_TRUE(held);
    first.reset();
    Tracked second;
    Ref<Tracked> other = &second;
    EXPECT_FALSE(held);
    EXPECT_TRUE(held.IsGone());
    EXPECT_TRUE(other);
}

TEST(Random, KeepsItsFrozenSequence) {
    Random random(42);
    EXPECT_EQ(random.Next(), 0xa15c02b7u);
    EXPECT_EQ(random.Next(), 0x7b47f409u);
    EXPECT_EQ(random.Next(), 0xba1d3330u);
    random.Seed(42);
    EXPECT_EQ(random.Int(0, 100), 63);
    EXPECT_EQ(random.Int(0, 100), 48);
    EXPECT_EQ(random.Int(0, 100), 72);
    random.Seed(42);
    EXPECT_FLOAT_EQ(random.Float(0, 1), 0.6303102f);
}

TEST(Curve, IsHermiteExactAtItsKeysAndHeldOutside) {
    const Curve flat({{0, 0, 0, 0}, {1, 1, 0, 0}});
    EXPECT_FLOAT_EQ(flat.At(0.25f), 0.15625f);
    EXPECT_EQ(flat.At(1), 1);
    EXPECT_EQ(flat.At(-3), 0);
    EXPECT_EQ(flat.At(9), 1);
    EXPECT_FLOAT_EQ(Curve().At(0.3f), 0.3f);
    EXPECT_EQ(Curve(std::vector<Curve::Key>{}).At(0.5f), 0);
}

}  // namespace
