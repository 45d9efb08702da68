#include "online/tls_peer.h"

#include <fcntl.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"

namespace tls_peer {

void AddExtension(X509* certificate, int kind, const std::string& value) {
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str());
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

template <typename Write>
std::string Written(Write write) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
    write(memory.get());
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &bytes);
    return {bytes, size_t(size)};
}

// Waits until the program prints "ACCEPT 127.0.0.1:PORT", and returns its port.
int ReadPort(int output) {
    std::string line;
    for (char letter; read(output, &letter, 1) == 1;) {
        if (letter == '\n' && line.starts_with("ACCEPT")) return std::stoi(line.substr(line.rfind(':') + 1));
        line = letter == '\n' ? "" : line + letter;
    }
    throw std::runtime_error("openssl s_server did not start");
}

}  // namespace tls_peer

TestCertificate::TestCertificate(const std::string& name, const TestCertificate* issuer, Traits traits)
    : _key(EVP_EC_gen("P-256"), EVP_PKEY_free), _certificate(X509_new(), X509_free) {
    constexpr long Day = 24 * 60 * 60;
    static long serial = 0;
    if (!issuer) issuer = this;
    X509* const own = _certificate.get();
    X509_set_version(own, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(own), ++serial);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(own), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
    X509_set_issuer_name(own, X509_get_subject_name(issuer->_certificate.get()));
    X509_gmtime_adj(X509_getm_notBefore(own), traits.firstDay * Day);
    X509_gmtime_adj(X509_getm_notAfter(own), traits.lastDay * Day);
    X509_set_pubkey(own, _key.get());
    tls_peer::AddExtension(own, NID_basic_constraints, traits.signsOthers ? "critical,CA:TRUE" : "CA:FALSE");
    if (!traits.signsOthers) tls_peer::AddExtension(own, NID_subject_alt_name, "DNS:" + name);
    X509_sign(own, issuer->_key.get(), EVP_sha256());
}

std::string TestCertificate::Thumbprint() const {
    return EncryptHelper::SHA1(tls_peer::Written([&](BIO* to) { i2d_X509_bio(to, _certificate.get()); }));
}

std::string TestCertificate::Pem() const {
    return tls_peer::Written([&](BIO* to) { PEM_write_bio_X509(to, _certificate.get()); });
}

std::string TestCertificate::KeyPem() const {
    return tls_peer::Written(
        [&](BIO* to) { PEM_write_bio_PrivateKey(to, _key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
}

TlsPeer::TlsPeer(const std::vector<TestCertificate>& chain) {
    const std::string own = _folder / "own.pem", others = _folder / "others.pem";
    std::string above;
    for (size_t i = 1; i < chain.size(); ++i) above += chain[i].Pem();
    WriteFile(own, chain[0].Pem() + chain[0].KeyPem());
    WriteFile(others, above);
    std::vector<const char*> arguments{"openssl", "s_server", "-accept", "127.0.0.1:0", "-www", "-cert", own.c_str()};
    if (!above.empty()) arguments.insert(arguments.end(), {"-cert_chain", others.c_str()});
    arguments.push_back(nullptr);

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    _output = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawnp(&_process, "openssl", &files, nullptr, const_cast<char**>(arguments.data()), environ);
    posix_spawn_file_actions_destroy(&files);
    close(ends[1]);
    _port = tls_peer::ReadPort(_output);
}

TlsPeer::~TlsPeer() {
    kill(_process, SIGKILL);
    waitpid(_process, nullptr, 0);
    close(_output);
}
