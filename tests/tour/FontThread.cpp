// Replaces GLib's function of the same name, also for Pango, to learn what its thread does.

#include "tests/tour/FontThread.h"

#include <dlfcn.h>
#include <glib.h>

#include <string_view>
#include <thread>

namespace {

GThreadFunc m_search = nullptr;
gpointer m_searchData = nullptr;

}  // namespace

extern "C" __attribute__((visibility("default"))) GThread* g_thread_new(const gchar* name, GThreadFunc run,
                                                                        gpointer data) {
    static const auto start = reinterpret_cast<decltype(&g_thread_new)>(dlsym(RTLD_NEXT, "g_thread_new"));
    if (name && std::string_view(name) == "[pango] fontconfig") m_search = run, m_searchData = data;
    return start(name, run, data);
}

void FontThread::StartAgain() {
    if (m_search) std::thread(m_search, m_searchData).detach();
}
