#include "online/platform/kit/localize_manager.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/record/csv_serializer.h"

namespace {

struct TextNode {
    int id = 0;
    std::string zh, en, vi;
    RECORD(TextNode, id, zh, en, vi)
};

constexpr std::string_view BuiltInTexts = R"(id,zh,en,vi
1,"网络错误！","Network Error！","Lỗi mạng!"
2,"返回","Back","Trở về"
3,"警告","Warning","Cảnh báo"
4,"退出","Exit","Thoát"
5,"错误","Error","Lỗi"
6,"重试","Retry","Thử lại"
7,"隐私配置解析错误，错误码：","The privacy configuration resolution failed,Error Code:","Lỗi giải mã cấu hình riêng tư, Mã Lỗi:"
8,"游戏配置解析错误","The game configuration resolution failed","Lỗi giải mã cấu hình trò chơi"
12,"获取隐私数据超时，错误码：","Get privacy configuration timeout,Error Code:","Quá thời gian khi lấy cấu hình riêng tư, Mã Lỗi:"
13,"隐私数据接口异常，错误码：","The privacy api exception,Error Code:","Lỗi ngoại lệ API dữ liệu riêng tư, Mã Lỗi:"
14,"隐私数据接口未知错误，错误码：","The privacy api unknown error,Error Code:","Lỗi không xác định từ API dữ liệu riêng tư, Mã Lỗi:"
15,"证书校验失败，请检查设备的系统时间是否正确，错误码：","Certificate verification failed, please check if the device's system time is accurate.Error Code:","Xác minh chứng chỉ thất bại, vui lòng kiểm tra xem thời gian hệ thống của thiết bị có chính xác không. Mã Lỗi:"
)";

}  // namespace

LocalizeManager::LocalizeManager(Scope& app) : _device(app.Get<Device>()) {}

std::string LocalizeManager::GetLocalTextById(int id) const {
    static const std::vector<TextNode> nodes = CSVSerializer::Deserialize<TextNode>(BuiltInTexts);
    const auto node = std::ranges::find(nodes, id, &TextNode::id);
    if (node == nodes.end()) {
        LogError("字体ID{}不存在！", id);
        return "";
    }
    const std::string language = GetGameLanguage();
    if (language == "zh") return node->zh;
    if (language == "vi") return node->vi;
    if (language != DefaultLanguage)
        LogInfo("字体 ID:{}language:{}版本不存在！已使用默认语言{}", id, language, DefaultLanguage);
    return node->en;
}

std::string LocalizeManager::GetGameLanguage() const { return Miscs::ToLower(_device.Language()); }

std::string LocalizeManager::GetLocalArea() const { return _device.Region(); }
