/*
 * Tests TLS handshakes whose server side can pause before signing, first in memory and then
 * against a running server process. In memory, a client and a server exchange bytes through
 * OpenSSL memory buffers that the test empties and fills by hand, so each step and pause can be
 * counted. The socket test uses the same client helpers, but carries the bytes over real
 * connections, many of which stop after their first message.
 */
#include "server/Handshake.h"

#include "tests/server/support/Certificate.h"
#include "tests/server/support/RawSocket.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <openssl/ssl.h>
#include <sys/socket.h>

namespace {

using Context = std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)>;
using Connection = std::unique_ptr<SSL, decltype(&SSL_free)>;

Context NewContext(const SSL_METHOD* method) { return {SSL_CTX_new(method), &SSL_CTX_free}; }

Connection NewClient(const Context& context) {
    Connection client(SSL_new(context.get()), &SSL_free);
    SSL_set_connect_state(client.get());
    // The first buffer is for reading, the second for writing. The SSL object takes ownership of
    // both, so SSL_free releases them too.
    SSL_set_bio(client.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
    return client;
}

// What a client has to send.
std::string TakeOutput(const Connection& client) {
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(SSL_get_wbio(client.get()), &bytes);
    // Copied before the reset, because `bytes` points into the buffer's own memory.
    std::string output(bytes, static_cast<size_t>(size));
    (void)BIO_reset(SSL_get_wbio(client.get()));
    return output;
}
void Give(const Connection& to, const std::string& bytes) {
    BIO_write(SSL_get_rbio(to.get()), bytes.data(), static_cast<int>(bytes.size()));
}

// Returns how often the server's side has paused.
int Connect(const Connection& client, const Connection& server, Handshake& handshake) {
    int pauses = 0;
    // A handshake that fails would never finish, so ten rounds are the limit; the caller checks
    // whether both sides got there.
    for (int i = 0; i < 10 && !(SSL_is_init_finished(client.get()) && SSL_is_init_finished(server.get())); ++i) {
        SSL_do_handshake(client.get());
        Give(server, TakeOutput(client));
        SSL_do_handshake(server.get());
        Give(client, TakeOutput(server));
        if (!handshake.IsPaused()) continue;
        ++pauses;
        // What Sign returns goes straight to the client, which answers it in the next round.
        Give(client, handshake.Sign());
    }
    // In TLS 1.3 the server sends session tickets after the handshake, and the client only
    // processes them when it reads. No application data is sent, so no byte arrives here.
    char nothing = 0;
    SSL_read(client.get(), &nothing, 1);  // receives the session
    SSL_shutdown(client.get());           // otherwise it couldn't be resumed
    return pauses;
}

// Each connection leaves its session in `session` for the next one to resume, unless forget()
// drops it. A resumed TLS 1.3 handshake needs no certificate signature, so the second call expects
// 0 pauses, while the same call after forget() expects 1.
TEST(HandshakeTest, PausesBeforeEachSignature) {
    const TemporaryFolder folder;
    const Certificate certificate(folder);
    const Context servers = NewContext(TLS_server_method()), clients = NewContext(TLS_client_method());
    SSL_CTX_use_certificate_file(servers.get(), certificate.s_certificate.c_str(), SSL_FILETYPE_PEM);
    SSL_CTX_use_PrivateKey_file(servers.get(), certificate.s_key.c_str(), SSL_FILETYPE_PEM);
    Handshake::Prepare(servers.get());

    SSL_SESSION* session = nullptr;
    const auto connect = [&](const char* groups, int version, bool pauses) {
        const Connection client = NewClient(clients), server(SSL_new(servers.get()), &SSL_free);
        SSL_set1_groups_list(client.get(), groups);
        SSL_set_max_proto_version(client.get(), version);
        if (session) SSL_set_session(client.get(), session);
        SSL_set_accept_state(server.get());
        SSL_set_bio(server.get(), BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
        // Declared after the server connection it points to, so it is destroyed first.
        Handshake handshake(server.get(), pauses);
        const int count = Connect(client, server, handshake);
        EXPECT_TRUE(SSL_is_init_finished(client.get()) && SSL_is_init_finished(server.get())) << groups;
        // The new reference is taken before the old one is released, so this also works if both
        // are the same session. On the first call the old one is null, which SSL_SESSION_free
        // accepts.
        SSL_SESSION_free(std::exchange(session, SSL_get1_session(client.get())));
        return count;
    };
    const auto forget = [&session] { SSL_SESSION_free(std::exchange(session, nullptr)); };
    EXPECT_EQ(connect("X25519", TLS1_3_VERSION, false), 0);
    EXPECT_EQ(connect("X25519", TLS1_3_VERSION, true), 0) << "resumes the session";
    forget();
    EXPECT_EQ(connect("X25519", TLS1_3_VERSION, true), 1);
    forget();
    EXPECT_EQ(connect("X25519:P-256", TLS1_2_VERSION, true), 1);
    forget();
    EXPECT_EQ(connect("P-384:P-256", TLS1_3_VERSION, true), 2) << "the server asks for a key of another kind";
    forget();
}

// A connection that sends the first message of a TLS handshake. Reads nothing until Finish.
class TlsClient : public RawSocket {
public:
    TlsClient(const Context& context, const std::string& address)
        : RawSocket(address, 60), m_client(NewClient(context)) {
        SSL_do_handshake(m_client.get());
        SendOutput();
    }

    // Returns false if the connection ends or fails first. Output is sent after the last step too,
    // since the server still needs the client's closing handshake message.
    bool Finish() const {
        char bytes[16384];
        while (!SSL_is_init_finished(m_client.get())) {
            const ssize_t count = recv(i_socket, bytes, sizeof bytes, 0);
            if (count <= 0) return false;
            Give(m_client, std::string(bytes, static_cast<size_t>(count)));
            SSL_do_handshake(m_client.get());
            SendOutput();
        }
        return true;
    }
    // Needs a finished handshake. Returns the first decrypted piece of the answer, or an empty
    // string if the connection ends. Received data may hold only session tickets or part of a
    // record; SSL_read then yields nothing and the loop receives more.
    std::string Ask(const std::string& request) const {
        SSL_write(m_client.get(), request.data(), static_cast<int>(request.size()));
        SendOutput();
        char bytes[16384];
        while (true) {
            const ssize_t count = recv(i_socket, bytes, sizeof bytes, 0);
            if (count <= 0) return {};
            Give(m_client, std::string(bytes, static_cast<size_t>(count)));
            const int size = SSL_read(m_client.get(), bytes, sizeof bytes);
            if (size > 0) return {bytes, static_cast<size_t>(size)};
        }
    }

private:
    void SendOutput() const {
        const std::string output = TakeOutput(m_client);
        // Without MSG_NOSIGNAL, sending to a connection the server has closed would raise SIGPIPE
        // and end the test process.
        send(i_socket, output.data(), output.size(), MSG_NOSIGNAL);
    }

    const Connection m_client;
};

// They exceed the limits for the number and the rate of unfinished handshakes. With 2000 files, a network may have 60:
// the server gives them up after 10 s, in which a busy machine may not begin more.
TEST(HandshakeTest, UnfinishedOnesDontKeepNeighboursOut) {
    // Declared before the server, so the folder with its database outlives the process object.
    const TemporaryFolder folder;
    const Certificate certificate(folder);
    const Context clients = NewContext(TLS_client_method());
    const ServerProcess server("sqlite3://" + (folder / "test.db").string(), folder, certificate.Options(), 2000);
    std::vector<std::unique_ptr<TlsClient>> attackers;
    for (int i = 0; i < 700; ++i) attackers.push_back(std::make_unique<TlsClient>(clients, server.Address()));
    const TlsClient neighbour(clients, server.Address());
    // Asserted, as Ask can't work without a finished handshake.
    ASSERT_TRUE(neighbour.Finish()) << server.LogText();
    EXPECT_NE(neighbour.Ask("GET /health HTTP/1.1\r\nHost: x\r\n\r\n").find(" 200 "), std::string::npos);
    // Shows that the limit was really reached; otherwise the neighbour's success would prove
    // nothing.
    EXPECT_GE(server.CountInLog("too many unfinished TLS handshakes"), 1) << server.LogText();
}

}  // namespace
