#include "server/Handshake.h"

#include <openssl/bio.h>
#include <openssl/ssl.h>

namespace {

const int HANDSHAKE_DATA_INDEX = SSL_get_ex_new_index(0, nullptr, nullptr, nullptr, nullptr);

}  // namespace

void Handshake::Prepare(SSL_CTX* context) {
    SSL_CTX_set_cert_cb(context, &BeforeSignature, nullptr);
    SSL_CTX_set1_groups_list(context, "X25519:P-256");  // others take ten times as long
    // Both would need the private key again, after the signature.
    SSL_CTX_set_cipher_list(context, "DEFAULT:!kRSA");
    SSL_CTX_set_options(context, SSL_OP_NO_RENEGOTIATION);
}

Handshake::Handshake(SSL* connection, bool pauses) : m_connection(connection), b_pauses(pauses) {
    SSL_set_ex_data(connection, HANDSHAKE_DATA_INDEX, this);
}

bool Handshake::IsPaused() const { return SSL_want(m_connection) == SSL_X509_LOOKUP; }

int Handshake::BeforeSignature(SSL* connection, void*) {
    constexpr int CONTINUE_RESULT = 1, PAUSE_RESULT = -1;
    return static_cast<const Handshake*>(SSL_get_ex_data(connection, HANDSHAKE_DATA_INDEX))->b_pauses ? PAUSE_RESULT
                                                                                                      : CONTINUE_RESULT;
}

// The output is collected here, because the socket library only sends what its own calls have produced.
std::string Handshake::Sign() {
    if (b_isCancelled) return {};
    b_pauses = false;
    BIO* const usual = SSL_get_wbio(m_connection);
    BIO_up_ref(usual);
    BIO* const output = BIO_new(BIO_s_mem());
    SSL_set0_wbio(m_connection, output);
    SSL_do_handshake(m_connection);
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(output, &bytes);
    std::string answer(bytes, static_cast<size_t>(size));
    SSL_set0_wbio(m_connection, usual);
    b_pauses = true;  // the client may have to begin again with another key
    return answer;
}
