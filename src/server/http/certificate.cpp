#include "server/http/certificate.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <ifaddrs.h>
#include <netdb.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <unistd.h>

#include <climits>
#include <memory>
#include <stdexcept>

#include "engine/files/files.h"

namespace {

// Valid forever, because an expiry date would lock players out if a clock is wrong.
constexpr char ValidFrom[] = "700101000000Z", ValidTo[] = "99991231235959Z";

void RequireOfOpenSsl(bool succeeded) {
    if (!succeeded) throw std::runtime_error("cannot make the server's certificate");
}

template <typename T>
std::unique_ptr<T, void (*)(T*)> OwnedWith(T* made, void (*release)(T*)) {
    RequireOfOpenSsl(made);
    return {made, release};
}

template <typename Write>
std::string PemText(Write write) {
    const auto memory = OwnedWith(BIO_new(BIO_s_mem()), BIO_free_all);
    RequireOfOpenSsl(write(memory.get()));
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory.get(), &text);
    return {text, size_t(length)};
}

class KeyedCertificate {
public:
    static KeyedCertificate Root() {
        KeyedCertificate root;
        root.Describe("Ardentide server root", root);
        root.Extend(NID_basic_constraints, "critical,CA:TRUE,pathlen:0", root);
        root.Extend(NID_key_usage, "critical,keyCertSign", root);
        root.SignBy(root);
        return root;
    }

    static KeyedCertificate For(const std::vector<std::string>& hosts, const KeyedCertificate& root) {
        std::vector<std::string> names;
        for (const std::string& host : hosts) {
            ASN1_OCTET_STRING* address = a2i_IPADDRESS(host.c_str());
            names.push_back((address ? "IP:" : "DNS:") + host);
            ASN1_OCTET_STRING_free(address);
        }
        KeyedCertificate leaf;
        leaf.Describe("Ardentide server", root);
        leaf.Extend(NID_basic_constraints, "critical,CA:FALSE", root);
        leaf.Extend(NID_key_usage, "critical,digitalSignature", root);
        leaf.Extend(NID_ext_key_usage, "serverAuth", root);
        leaf.Extend(NID_authority_key_identifier, "keyid", root);
        leaf.Extend(NID_subject_alt_name, fmt::format("{}", fmt::join(names, ",")), root);
        leaf.SignBy(root);
        return leaf;
    }

    static KeyedCertificate Read(const std::filesystem::path& file) {
        const std::string pem = ReadFile(file).value_or("");
        const auto memory = OwnedWith(BIO_new_mem_buf(pem.data(), int(pem.size())), BIO_free_all);
        KeyedCertificate read;
        read._certificate.reset(PEM_read_bio_X509(memory.get(), nullptr, nullptr, nullptr));
        read._key.reset(PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr));
        if (!read._certificate || !read._key) throw std::runtime_error("no certificate and key in " + file.string());
        return read;
    }

    std::string CertificatePem() const {
        return PemText([&](BIO* to) { return PEM_write_bio_X509(to, _certificate.get()); });
    }

    std::string KeyPem() const {
        return PemText(
            [&](BIO* to) { return PEM_write_bio_PrivateKey(to, _key.get(), nullptr, nullptr, 0, nullptr, nullptr); });
    }

    std::string Thumbprint() const {
        unsigned char digest[SHA_DIGEST_LENGTH];
        RequireOfOpenSsl(X509_digest(_certificate.get(), EVP_sha1(), digest, nullptr));
        return fmt::format("{:02X}", fmt::join(digest, ""));
    }

private:
    void Describe(const char* name, const KeyedCertificate& issuer) {
        X509* own = _certificate.get();
        const auto serial = OwnedWith(BN_new(), BN_free);
        const auto subject = OwnedWith(X509_NAME_new(), X509_NAME_free);
        RequireOfOpenSsl(X509_set_version(own, X509_VERSION_3) && X509_set_pubkey(own, _key.get()) &&
                         BN_rand(serial.get(), 127, BN_RAND_TOP_ANY, BN_RAND_BOTTOM_ANY) &&
                         BN_to_ASN1_INTEGER(serial.get(), X509_get_serialNumber(own)) &&
                         ASN1_TIME_set_string_X509(X509_getm_notBefore(own), ValidFrom) &&
                         ASN1_TIME_set_string_X509(X509_getm_notAfter(own), ValidTo) &&
                         X509_NAME_add_entry_by_txt(subject.get(), "CN", MBSTRING_ASC,
                                                    reinterpret_cast<const unsigned char*>(name), -1, -1, 0) &&
                         X509_set_subject_name(own, subject.get()) &&
                         X509_set_issuer_name(own, X509_get_subject_name(issuer._certificate.get())));
        Extend(NID_subject_key_identifier, "hash", issuer);
    }

    void Extend(int extension, const std::string& value, const KeyedCertificate& issuer) {
        X509V3_CTX context{};
        X509V3_set_ctx(&context, issuer._certificate.get(), _certificate.get(), nullptr, nullptr, 0);
        const auto made =
            OwnedWith(X509V3_EXT_conf_nid(nullptr, &context, extension, value.c_str()), X509_EXTENSION_free);
        RequireOfOpenSsl(X509_add_ext(_certificate.get(), made.get(), -1));
    }

    void SignBy(const KeyedCertificate& issuer) {
        RequireOfOpenSsl(X509_sign(_certificate.get(), issuer._key.get(), EVP_sha256()) > 0);
    }

    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> _key = OwnedWith(EVP_EC_gen("P-256"), EVP_PKEY_free);
    std::unique_ptr<X509, void (*)(X509*)> _certificate = OwnedWith(X509_new(), X509_free);
};

}  // namespace

ServerCertificate IssueCertificate(const std::filesystem::path& rootFile, const std::vector<std::string>& hosts) {
    if (!std::filesystem::exists(rootFile)) {
        const KeyedCertificate made = KeyedCertificate::Root();
        WriteFile(rootFile, made.CertificatePem() + made.KeyPem(), FileAccess::OwnerOnly);
    }
    const KeyedCertificate root = KeyedCertificate::Read(rootFile);
    const KeyedCertificate leaf = KeyedCertificate::For(hosts, root);
    return {leaf.KeyPem(), leaf.CertificatePem() + root.CertificatePem(), root.Thumbprint()};
}

std::vector<std::string> HostsOfThisMachine() {
    char name[HOST_NAME_MAX + 1] = "";
    gethostname(name, HOST_NAME_MAX);
    std::vector<std::string> hosts = {*name ? name : "localhost", "localhost"};

    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return hosts;
    for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
        char number[NI_MAXHOST];
        if (!each->ifa_addr || (each->ifa_addr->sa_family != AF_INET && each->ifa_addr->sa_family != AF_INET6) ||
            getnameinfo(each->ifa_addr, sizeof(sockaddr_in6), number, sizeof number, nullptr, 0, NI_NUMERICHOST) != 0)
            continue;
        const std::string_view address = number;
        hosts.emplace_back(address.substr(0, address.find('%')));  // Cuts the interface off a link-local address.
    }
    freeifaddrs(interfaces);
    return hosts;
}
