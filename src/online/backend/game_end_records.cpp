#include "online/backend/game_end_records.h"

#include "engine/cipher/encrypt_helper.h"
#include "engine/text/base64.h"
#include "settings.h"

GameEndQuery Seal(std::string_view packedRecord) {
    const std::string text = EncodeBase64(packedRecord);
    return {EncryptHelper::DesEncrypt(text, Settings::RecordKey), EncryptHelper::CustomHash(text)};
}

std::string OpenSealed(const GameEndQuery& sent) {
    try {
        const std::string text = EncryptHelper::DesDecrypt(sent.message.value_or(""), Settings::RecordKey);
        if (EncryptHelper::CustomHash(text) != sent.hash) throw SealError(ErrorKind::HASH_VERIFY_FAILED);
        return DecodeBase64(text);
    } catch (const std::invalid_argument&) {
        throw SealError(ErrorKind::BAD_MESSAGE_FORMAT);
    }
}
