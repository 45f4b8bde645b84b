#include "game/model/services/ReportSender.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Frame.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/QorvinGDPRUtils.h"

REGISTER_COMPONENT(ReportSender);

namespace {

constexpr double AFTER_THE_START = 10, BETWEEN_BATCHES = 30, LONGEST_WAIT = 3600, LONGEST_SENDING = 10;  // seconds
constexpr size_t MAX_LINES = 200, MAX_BYTES = (64 << 10) - 100, LARGEST_RECEIPT = 1 << 10;

bool MaySend() { return Purposes::REPORTS.a_mayGo(); }

}  // namespace

void ReportSender::OnCreate() {
    s_address = Settings::Text("reports.address");
    d_next = Clock::RealTime() + AFTER_THE_START;
    QorvinGDPRUtils::onGDPRAgreeEvent.Add(this, &ReportSender::HandleConsent);
    Frame::OnPaused.Add(this, &ReportSender::SendBeforePause);
}

// After a refusal, the waiting events are never sent.
void ReportSender::HandleConsent(bool isAgreed) {
    if (isAgreed) return;
    EventRecorder::Acknowledge(EventRecorder::LastNumber());
}

bool ReportSender::HasUnsentEvents() const {
    return !s_address.empty() && !b_isSending && MaySend() &&
           EventRecorder::LastAcknowledged() < EventRecorder::LastNumber();
}

void ReportSender::OnFrame() {
    if (m_reading.valid()) {
        if (m_reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Send(m_reading.get());
        return;
    }
    if (Clock::RealTime() < d_next || !HasUnsentEvents()) return;
    m_reading = std::async(std::launch::async, EventRecorder::ReadAfter, EventRecorder::LastAcknowledged(), MAX_LINES,
                           MAX_BYTES);
}

// The answer is handled when the game is resumed. Not used when the game exits, because the answer would be lost.
void ReportSender::SendBeforePause() {
    EventRecorder::Flush();
    if (Platform::IsEnding() || m_reading.valid() || d_wait > 0 || !HasUnsentEvents()) return;
    Send(EventRecorder::ReadAfter(EventRecorder::LastAcknowledged(), MAX_LINES, MAX_BYTES));
}

void ReportSender::Send(const EventRecorder::Batch& batch) {
    d_next = Clock::RealTime() + BETWEEN_BATCHES;
    if (!MaySend() || batch.i_last <= EventRecorder::LastAcknowledged()) return;  // the player has withdrawn consent
    if (batch.s_lines.empty()) return EventRecorder::Acknowledge(batch.i_last);

    b_isSending = true;
    Http::Send(HttpRequest::Post(Purposes::REPORTS, s_address + "/reports")
                   .Json(fmt::format(R"({{"version":"{}","lines":[{}]}})", Build::Version(), batch.s_lines))
                   .Timeout(LONGEST_SENDING)
                   .MaxBytes(LARGEST_RECEIPT)
                   .Quietly(),
               this, [this, last = batch.i_last](const HttpCall& call) { HandleResponse(call, last); });
}

void ReportSender::HandleResponse(const HttpCall& call, int last) {
    b_isSending = false;
    if (call.WasDisallowed()) return;
    const int status = call.Status();
    const bool isAccepted = status >= 200 && status < 300;
    const bool isRefused = status >= 400 && status < 500 && status != 408 && status != 429;
    if (!isAccepted && !isRefused) return TryLater();

    if (isRefused)
        Log::Warning("reports: rejected with status {}; events up to number {} won't be sent again", status, last);
    if (isAccepted && d_wait > 0) Log::Info("reports: the server is available again");
    d_wait = 0;
    d_next = Clock::RealTime() + BETWEEN_BATCHES;
    EventRecorder::Acknowledge(last);
}

void ReportSender::TryLater() {
    if (d_wait == 0) Log::Warning("reports: the server isn't available; will try again");
    d_wait = d_wait == 0 ? BETWEEN_BATCHES : std::min(2 * d_wait, LONGEST_WAIT);
    d_next = Clock::RealTime() + d_wait;
}
