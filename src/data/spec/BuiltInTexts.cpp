// The texts that the start screen needs before any document is loaded.

#include "data/spec/LanguageManager.h"

namespace {

// In the order of Language, from EN on. Languages past the end, or without a wording, get the
// English one.
using Wordings = std::initializer_list<const char*>;

std::string Pick(Wordings wordings) {
  const int index = static_cast<int>(LanguageManager::CurrentLanguage()) - 1;
  const bool known = index >= 0 && index < static_cast<int>(wordings.size());
  return wordings.begin()[known ? index : 0];
}

}  // namespace

std::string LanguageManager::GetSecText() { return Pick({"sec", "초", "秒", "秒", "秒"}); }

std::string LanguageManager::GetConfirmText() {
  return Pick({"CONFIRM", "확인", "確認", "确认", "確認", "CONFIRMER", "BESTÄTIGEN", "ПОДТВЕРДИТЬ",
               "CONFIRMAR", "CONFERMA", "CONFIRMAR", "XÁC NHẬN", "KONFIRMASI", "ยืนยัน", "ONAYLA"});
}

std::string LanguageManager::GetContactUSText() {
  return Pick({"Contact us", "문의하기", "聯絡我們", "联系我们", "お問い合わせ", "Nous contacter",
               "Kontakt", "Связаться с нами", "Contáctanos", "Contattaci", "Fale conosco",
               "Liên hệ", "Hubungi kami", "ติดต่อเรา", "Bize ulaşın"});
}

std::string LanguageManager::GetDuplicatedDeviceText() {
  return Pick(
      {"A connection was detected from another device.", "다른 기기에서 접속했습니다.",
       "偵測到其他裝置登入。", "检测到其他设备登录。", "別の端末からの接続がありました。",
       "Connexion détectée depuis un autre appareil.", "Anmeldung von einem anderen Gerät erkannt.",
       "Обнаружен вход с другого устройства.", "Se detectó una conexión desde otro dispositivo.",
       "Rilevato un accesso da un altro dispositivo.", "Conexão detectada em outro aparelho.",
       "Phát hiện kết nối từ thiết bị khác.", "Terdeteksi koneksi dari perangkat lain.",
       "พบการเชื่อมต่อจากอุปกรณ์อื่น", "Başka bir cihazdan bağlantı algılandı."});
}

std::string LanguageManager::GetNeedUpdateText() {
  return Pick({"A new version has been released. Please update.",
               "새 버전이 나왔습니다. 업데이트해 주세요.", "新版本已推出,請更新。",
               "新版本已发布,请更新。", "新しいバージョンがあります。更新してください。",
               "Une nouvelle version est disponible. Mettez le jeu à jour.",
               "Eine neue Version ist da. Bitte aktualisieren.",
               "Вышла новая версия. Обновите игру.", "Hay una versión nueva. Actualiza el juego.",
               "È uscita una nuova versione. Aggiorna il gioco.",
               "Há uma nova versão. Atualize o jogo.", "Đã có phiên bản mới. Hãy cập nhật.",
               "Versi baru telah hadir. Silakan perbarui.", "มีเวอร์ชันใหม่แล้ว โปรดอัปเดต",
               "Yeni sürüm çıktı. Lütfen güncelleyin."});
}

std::string LanguageManager::GetNeedNewVersionText() {
  return Pick({"Restart to apply the new data version.",
               "새 데이터를 적용하려면 다시 시작해 주세요.", "請重新啟動以套用新資料。",
               "请重新启动以应用新数据。", "新しいデータを適用するため再起動してください。",
               "Redémarrez pour appliquer les nouvelles données.",
               "Neu starten, um die neuen Daten zu übernehmen.",
               "Перезапустите игру, чтобы применить новые данные.",
               "Reinicia para aplicar los datos nuevos.", "Riavvia per applicare i nuovi dati.",
               "Reinicie para aplicar os novos dados.", "Khởi động lại để áp dụng dữ liệu mới.",
               "Mulai ulang untuk menerapkan data baru.", "เริ่มใหม่เพื่อใช้ข้อมูลใหม่",
               "Yeni verileri uygulamak için yeniden başlatın."});
}

std::string LanguageManager::GetNeedLoginText() {
  return Pick({"Reconnection is required.", "다시 접속해야 합니다.", "需要重新連線。",
               "需要重新连接。", "再接続が必要です。", "Une reconnexion est nécessaire.",
               "Bitte neu verbinden.", "Требуется повторное подключение.",
               "Es necesario volver a conectarse.", "È necessario riconnettersi.",
               "É preciso reconectar.", "Cần kết nối lại.", "Perlu menyambung ulang.",
               "ต้องเชื่อมต่อใหม่", "Yeniden bağlanmak gerekiyor."});
}

std::string LanguageManager::GetAccountLockedText() {
  return Pick({"Your account has been suspended.", "계정이 정지되었습니다.", "您的帳號已被停用。",
               "您的账号已被停用。", "アカウントが停止されました。", "Votre compte a été suspendu.",
               "Dein Konto wurde gesperrt.", "Ваш аккаунт заблокирован.",
               "Tu cuenta ha sido suspendida.", "Il tuo account è stato sospeso.",
               "Sua conta foi suspensa.", "Tài khoản của bạn đã bị khóa.",
               "Akunmu telah ditangguhkan.", "บัญชีของคุณถูกระงับ", "Hesabınız askıya alındı."});
}

std::string LanguageManager::GetNeedDownloadFromStoreText() {
  return Pick({"Please download the app from the store.", "스토어에서 앱을 받아 주세요.",
               "請從商店下載應用程式。", "请从商店下载应用。",
               "ストアからアプリをダウンロードしてください。",
               "Téléchargez l'application depuis la boutique.", "Bitte lade die App aus dem Store.",
               "Скачайте приложение из магазина.", "Descarga la aplicación desde la tienda.",
               "Scarica l'app dallo store.", "Baixe o aplicativo pela loja.",
               "Hãy tải ứng dụng từ cửa hàng.", "Unduh aplikasi dari toko.",
               "โปรดดาวน์โหลดแอปจากสโตร์", "Uygulamayı mağazadan indirin."});
}

std::string LanguageManager::GetServerCheckText() {
  return Pick(
      {"Sorry. The server is currently being checked.", "죄송합니다. 서버 점검 중입니다.",
       "抱歉,伺服器維護中。", "抱歉,服务器维护中。",
       "申し訳ありません。サーバーはメンテナンス中です。", "Désolé, le serveur est en maintenance.",
       "Der Server wird gerade gewartet.", "Извините, сервер на обслуживании.",
       "Lo sentimos, el servidor está en mantenimiento.", "Spiacenti, il server è in manutenzione.",
       "Desculpe, o servidor está em manutenção.", "Xin lỗi, máy chủ đang bảo trì.",
       "Maaf, server sedang diperiksa.", "ขออภัย เซิร์ฟเวอร์กำลังปรับปรุง", "Üzgünüz, sunucu bakımda."});
}

std::string LanguageManager::GetCheckingDataText() {
  return Pick({"Checking Data..", "데이터 확인 중..", "正在檢查資料..", "正在检查数据..",
               "データを確認中.."});
}

std::string LanguageManager::GetLoadingDataText() {
  return Pick({"Loading Data...", "데이터 불러오는 중..."});
}

std::string LanguageManager::GetLoginToServerText() {
  return Pick({"Login to Server....", "서버에 접속 중....", "正在登入伺服器....",
               "正在登录服务器....", "サーバーに接続中...."});
}

std::string LanguageManager::GetTryAgainText() {
  return Pick({"Please try again.", "다시 시도해 주세요.", "請再試一次。", "请重试。",
               "もう一度お試しください。"});
}

std::string LanguageManager::GetGoogleLoginText() {
  return Pick({"Sign in with Google Play", "Google Play로 로그인", "使用 Google Play 登入",
               "使用 Google Play 登录", "Google Play でサインイン"});
}

std::string LanguageManager::GetAppleLoginText() {
  return Pick({"Sign in with Apple", "Apple로 로그인", "使用 Apple 登入", "使用 Apple 登录",
               "Apple でサインイン"});
}

std::string LanguageManager::GetGuestLoginText() {
  return Pick(
      {"Play as Guest", "게스트로 시작", "以訪客身分遊玩", "以游客身份游玩", "ゲストでプレイ"});
}

std::string LanguageManager::GetLanguageNameText(Language lan) {
  static constexpr const char* kNames[] = {
      "",           "ENGLISH",          "한국어",  "繁體中文", "简体中文", "日本語",
      "Français",   "Deutsch",          "Pусский", "Español",  "Italiano", "Português",
      "Tiếng Việt", "bahasa Indonesia", "ไทย",     "Türk",     "हिन्दी"};
  const int index = static_cast<int>(lan);
  return index > 0 && index < static_cast<int>(std::size(kNames)) ? kNames[index] : "";
}
