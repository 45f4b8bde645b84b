// Replaces GLib's function of the same name, also for Pango, to learn what its threads do.

#include "tests/tour/FontThreads.h"

#include <dlfcn.h>
#include <glib.h>

#include <string_view>
#include <thread>
#include <vector>

namespace {

// A thread ends with its set of fonts. Its queue is kept, so that another one can wait there for ever.
struct Search {
    GThreadFunc m_run;
    GAsyncQueue* m_queue;
};
std::vector<Search> l_searches;

}  // namespace

extern "C" __attribute__((visibility("default"))) GThread* g_thread_new(const gchar* name, GThreadFunc run,
                                                                        gpointer data) {
    static const auto start = reinterpret_cast<decltype(&g_thread_new)>(dlsym(RTLD_NEXT, "g_thread_new"));
    if (name && std::string_view(name) == "[pango] fontconfig") {
        l_searches.push_back({run, g_async_queue_ref(static_cast<GAsyncQueue*>(data))});
    }
    return start(name, run, data);
}

void FontThreads::StartAgain() {
    for (const Search& search : l_searches) std::thread(search.m_run, g_async_queue_ref(search.m_queue)).detach();
}
