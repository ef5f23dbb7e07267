// The texts that the start screen needs before any document is loaded.

#include "data/spec/LanguageManager.h"
#include "foundation/text/StringUtil.h"

namespace {

// One for each language, in the order of Language.
std::string Pick(const char* const (&wordings)[16]) {
  // Language counts from 1 and the wordings from 0, so language 1 reads wording 0 and language 16
  // reads wording 15. A list passed in must have all 16: a longer one doesn't compile, but a
  // shorter one does and ends in null pointers, from which no std::string may be built.
  const int index = static_cast<int>(LanguageManager::CurrentLanguage()) - 1;
  // Language 0 gives index -1 and 17 gives 16; both fall back to the first wording, English,
  // instead of reading outside the table.
  return wordings[index >= 0 && index < 16 ? index : 0];
}

}  // namespace

// The unit on its own, in a longer form than the countdown's: English has sec here and s in
// GetLeftTimeString. That method has its own list, so a change here doesn't reach it.
std::string LanguageManager::GetSecText() {
  return Pick({"sec", "초", "秒", "秒", "秒", "s", "Sek.", "с", "s", "s", "s", "giây", "detik", "วิ",
               "sn", "सेकंड"});
}

// The capitals are typed into the wordings, as nothing here converts case. A new wording has to be
// written the same way to match.
std::string LanguageManager::GetConfirmText() {
  return Pick({"CONFIRM", "확인", "確認", "确认", "確認", "CONFIRMER", "BESTÄTIGEN", "ПОДТВЕРДИТЬ",
               "CONFIRMAR", "CONFERMA", "CONFIRMAR", "XÁC NHẬN", "KONFIRMASI", "ยืนยัน", "ONAYLA",
               "ठीक है"});
}

// Third comes Traditional and fourth Simplified Chinese. They look alike, and swapping them would
// compile and show the wrong script.
std::string LanguageManager::GetContactUSText() {
  return Pick({"Contact us", "문의하기", "聯絡我們", "联系我们", "お問い合わせ", "Nous contacter",
               "Kontakt", "Связаться с нами", "Contáctanos", "Contattaci", "Fale conosco",
               "Liên hệ", "Hubungi kami", "ติดต่อเรา", "Bize ulaşın", "हमसे संपर्क करें"});
}

// A finished sentence without a placeholder: the other device isn't named, so there is nothing for
// the caller to format.
std::string LanguageManager::GetDuplicatedDeviceText() {
  return Pick({"A connection was detected from another device.", "다른 기기에서 접속했습니다.",
               "偵測到其他裝置登入。", "检测到其他设备登录。", "別の端末からの接続がありました。",
               "Connexion détectée depuis un autre appareil.",
               "Anmeldung von einem anderen Gerät erkannt.", "Обнаружен вход с другого устройства.",
               "Se detectó una conexión desde otro dispositivo.",
               "Rilevato un accesso da un altro dispositivo.",
               "Conexão detectada em outro aparelho.", "Phát hiện kết nối từ thiết bị khác.",
               "Terdeteksi koneksi dari perangkat lain.", "พบการเชื่อมต่อจากอุปกรณ์อื่น",
               "Başka bir cihazdan bağlantı algılandı.", "किसी दूसरे डिवाइस से कनेक्शन मिला।"});
}

// For a new version of the program, which the player has to update. GetNeedNewVersionText is for
// new data and asks for a restart instead.
std::string LanguageManager::GetNeedUpdateText() {
  return Pick({"A new version has been released. Please update.",
               "새 버전이 나왔습니다. 업데이트해 주세요.", "新版本已推出，請更新。",
               "新版本已发布，请更新。", "新しいバージョンがあります。更新してください。",
               "Une nouvelle version est disponible. Mets le jeu à jour.",
               "Eine neue Version ist da. Bitte aktualisieren.", "Вышла новая версия. Обнови игру.",
               "Hay una versión nueva. Actualiza el juego.",
               "È uscita una nuova versione. Aggiorna il gioco.",
               "Há uma nova versão. Atualize o jogo.", "Đã có phiên bản mới. Hãy cập nhật.",
               "Versi baru telah hadir. Silakan perbarui.", "มีเวอร์ชันใหม่แล้ว โปรดอัปเดต",
               "Yeni sürüm çıktı. Lütfen güncelle.", "नया संस्करण आ गया है। कृपया अपडेट करें।"});
}

// Goes by its wording, not its name: it asks for a restart so that new data applies, not for a new
// version of the program.
std::string LanguageManager::GetNeedNewVersionText() {
  return Pick({"Restart to apply the new data version.",
               "새 데이터를 적용하려면 다시 시작해 주세요.", "請重新啟動以套用新資料。",
               "请重新启动以应用新数据。", "新しいデータを適用するため再起動してください。",
               "Redémarre pour appliquer les nouvelles données.",
               "Neu starten, um die neuen Daten zu übernehmen.",
               "Перезапусти игру, чтобы применить новые данные.",
               "Reinicia para aplicar los datos nuevos.", "Riavvia per applicare i nuovi dati.",
               "Reinicie para aplicar os novos dados.", "Khởi động lại để áp dụng dữ liệu mới.",
               "Mulai ulang untuk menerapkan data baru.", "เริ่มใหม่เพื่อใช้ข้อมูลใหม่",
               "Yeni verileri uygulamak için yeniden başlat.",
               "नया डेटा लागू करने के लिए गेम दोबारा शुरू करें।"});
}

// The wordings speak of connecting again, not of entering an account, whatever the name suggests.
std::string LanguageManager::GetNeedLoginText() {
  return Pick({"Reconnection is required.", "다시 접속해야 합니다.", "需要重新連線。",
               "需要重新连接。", "再接続が必要です。", "Une reconnexion est nécessaire.",
               "Bitte neu verbinden.", "Требуется повторное подключение.",
               "Es necesario volver a conectarse.", "È necessario riconnettersi.",
               "É preciso reconectar.", "Cần kết nối lại.", "Perlu menyambung ulang.",
               "ต้องเชื่อมต่อใหม่", "Yeniden bağlanmak gerekiyor.", "दोबारा कनेक्ट करना ज़रूरी है।"});
}

// French, German, Russian, Spanish and Italian address the player familiarly here, as in Ton, Dein
// and Твой. A new wording should keep that tone.
std::string LanguageManager::GetAccountLockedText() {
  return Pick({"Your account has been suspended.", "계정이 정지되었습니다.", "你的帳號已被停用。",
               "你的账号已被停用。", "アカウントが停止されました。", "Ton compte a été suspendu.",
               "Dein Konto wurde gesperrt.", "Твой аккаунт заблокирован.",
               "Tu cuenta ha sido suspendida.", "Il tuo account è stato sospeso.",
               "Sua conta foi suspensa.", "Tài khoản của bạn đã bị khóa.",
               "Akunmu telah ditangguhkan.", "บัญชีของคุณถูกระงับ", "Hesabın askıya alındı.",
               "आपका खाता निलंबित कर दिया गया है।"});
}

// Names no particular store, so the same wordings serve on each platform. It returns text only;
// opening the store is up to the caller.
std::string LanguageManager::GetNeedDownloadFromStoreText() {
  return Pick({"Please download the app from the store.", "스토어에서 앱을 받아 주세요.",
               "請從商店下載應用程式。", "请从商店下载应用。",
               "ストアからアプリをダウンロードしてください。",
               "Télécharge l’application depuis la boutique.", "Bitte lade die App aus dem Store.",
               "Скачай приложение из магазина.", "Descarga la aplicación desde la tienda.",
               "Scarica l’app dallo store.", "Baixe o aplicativo pela loja.",
               "Hãy tải ứng dụng từ cửa hàng.", "Unduh aplikasi dari toko.",
               "โปรดดาวน์โหลดแอปจากสโตร์", "Uygulamayı mağazadan indir.",
               "कृपया स्टोर से ऐप डाउनलोड करें।"});
}

// Gives no time at which the server will be back; a caller that knows one has to show it
// separately.
std::string LanguageManager::GetServerCheckText() {
  return Pick({"Sorry. The server is currently being checked.", "죄송합니다. 서버 점검 중입니다.",
               "抱歉，伺服器維護中。", "抱歉，服务器维护中。",
               "申し訳ありません。サーバーはメンテナンス中です。",
               "Désolé, le serveur est en maintenance.", "Der Server wird gerade gewartet.",
               "Извини, сервер на обслуживании.", "Lo sentimos, el servidor está en mantenimiento.",
               "Spiacenti, il server è in manutenzione.",
               "Desculpe, o servidor está em manutenção.", "Xin lỗi, máy chủ đang bảo trì.",
               "Maaf, server sedang dalam pemeliharaan.", "ขออภัย เซิร์ฟเวอร์กำลังปรับปรุง",
               "Üzgünüz, sunucu bakımda.", "क्षमा करें, सर्वर की जाँच चल रही है।"});
}

// The dots belong to the wordings and differ by step: two here, three in GetLoadingDataText and
// four in GetLoginToServerText. A caller that adds its own would show too many.
std::string LanguageManager::GetCheckingDataText() {
  return Pick({"Checking Data..", "데이터 확인 중..", "正在檢查資料..", "正在检查数据..",
               "データを確認中..", "Vérification des données..", "Daten werden geprüft..",
               "Проверка данных..", "Comprobando datos..", "Controllo dei dati..",
               "Verificando dados..", "Đang kiểm tra dữ liệu..", "Memeriksa data..",
               "กำลังตรวจสอบข้อมูล..", "Veriler denetleniyor..", "डेटा की जाँच हो रही है.."});
}

// Worded apart from GetCheckingDataText so that the two steps can be told apart on the screen. It
// has no place for a percentage.
std::string LanguageManager::GetLoadingDataText() {
  return Pick({"Loading Data...", "데이터 불러오는 중...", "正在載入資料...", "正在加载数据...",
               "データを読み込み中...", "Chargement des données...", "Daten werden geladen...",
               "Загрузка данных...", "Cargando datos...", "Caricamento dei dati...",
               "Carregando dados...", "Đang tải dữ liệu...", "Memuat data...", "กำลังโหลดข้อมูล...",
               "Veriler yükleniyor...", "डेटा लोड हो रहा है..."});
}

// A status line for a login that is under way, not the label of a button; those come from the
// Google, Apple and guest texts below.
std::string LanguageManager::GetLoginToServerText() {
  return Pick({"Login to Server....", "서버에 접속 중....", "正在登入伺服器....",
               "正在登录服务器....", "サーバーに接続中....", "Connexion au serveur....",
               "Anmeldung beim Server....", "Вход на сервер....", "Entrando en el servidor....",
               "Accesso al server....", "Entrando no servidor....", "Đang đăng nhập máy chủ....",
               "Masuk ke server....", "กำลังเข้าสู่เซิร์ฟเวอร์....", "Sunucuya giriliyor....",
               "सर्वर में लॉग इन हो रहा है...."});
}

// Names no cause, so it can follow a message that does. It starts without a space or line break,
// which a caller that joins the two has to add.
std::string LanguageManager::GetTryAgainText() {
  return Pick({"Please try again.", "다시 시도해 주세요.", "請再試一次。", "请重试。",
               "もう一度お試しください。", "Réessaie.", "Bitte versuch es noch einmal.",
               "Попробуй ещё раз.", "Inténtalo de nuevo.", "Riprova.", "Tente de novo.",
               "Hãy thử lại.", "Silakan coba lagi.", "โปรดลองอีกครั้ง", "Lütfen tekrar dene.",
               "कृपया फिर से कोशिश करें।"});
}

// The service's name moves within the sentence: it comes first in Korean, Japanese, Turkish and
// Hindi. The label can't be put together from a fixed start and a name.
std::string LanguageManager::GetGoogleLoginText() {
  return Pick({"Sign in with Google Play", "Google Play로 로그인", "使用 Google Play 登入",
               "使用 Google Play 登录", "Google Play でサインイン", "Se connecter avec Google Play",
               "Mit Google Play anmelden", "Войти через Google Play", "Entrar con Google Play",
               "Accedi con Google Play", "Entrar com o Google Play", "Đăng nhập bằng Google Play",
               "Masuk dengan Google Play", "เข้าสู่ระบบด้วย Google Play", "Google Play ile giriş yap",
               "Google Play से साइन इन करें"});
}

// Has its own full list because swapping the name in the Google text wouldn't do: Portuguese has
// "com o Google Play" but "com a Apple".
std::string LanguageManager::GetAppleLoginText() {
  return Pick({"Sign in with Apple", "Apple로 로그인", "使用 Apple 登入", "使用 Apple 登录",
               "Apple でサインイン", "Se connecter avec Apple", "Mit Apple anmelden",
               "Войти через Apple", "Entrar con Apple", "Accedi con Apple", "Entrar com a Apple",
               "Đăng nhập bằng Apple", "Masuk dengan Apple", "เข้าสู่ระบบด้วย Apple",
               "Apple ile giriş yap", "Apple से साइन इन करें"});
}

// Speaks of playing or starting, not of signing in, which sets this choice apart from the Google
// and Apple labels.
std::string LanguageManager::GetGuestLoginText() {
  return Pick({"Play as Guest", "게스트로 시작", "以訪客身分遊玩", "以游客身份游玩",
               "ゲストでプレイ", "Jouer en invité", "Als Gast spielen", "Играть как гость",
               "Jugar como invitado", "Gioca come ospite", "Jogar como convidado",
               "Chơi với tư cách khách", "Main sebagai tamu", "เล่นแบบผู้เยี่ยมชม",
               "Misafir olarak oyna", "मेहमान के रूप में खेलें"});
}

// Shows the two largest units and cuts off the rest without rounding: 93784 seconds become 1 day
// and 2 hours, and the 3 minutes and 4 seconds are dropped. Expects 0 or more seconds.
std::string LanguageManager::GetLeftTimeString(int64_t sec, bool usingPostFix) {
  // Division comes before the remainder, from left to right: 93784 gives 1 day, 26 % 24 = 2 hours
  // and 1563 % 60 = 3 minutes. Days don't wrap, so 100 days stay 100.
  const int64_t days = sec / 86400, hours = sec / 3600 % 24, minutes = sec / 60 % 60;
  const auto with = [](int64_t value, const std::string& unit) {
    // The cast to double loses nothing: even the largest int64_t makes only about 1.07e14 days,
    // below the 2^53 up to which a double holds whole numbers exactly.
    return StringUtil::Number(static_cast<double>(value), "00") + unit;
  };
  // A letter has meaning only by its place in the list: j is the day in French but the hour in
  // Indonesian, where h is the day.
  const auto day = [&](int64_t value) {
    return with(value, Pick({"d", "일", "天", "天", "日", "j", "T", "д", "d", "g", "d", "ng", "h",
                             "ว.", "g", "दि"}));
  };
  // Vietnamese has g for the hour, while Italian and Turkish use it for the day.
  const auto hour = [&](int64_t value) {
    return with(value, Pick({"h", "시간", "小時", "小时", "時間", "h", "h", "ч", "h", "h", "h", "g",
                             "j", "ชม.", "sa", "घं"}));
  };
  // The one letter m won't do for all: French writes min, Vietnamese p and Turkish dk.
  const auto minute = [&](int64_t value) {
    return with(value, Pick({"m", "분", "分", "分", "分", "min", "m", "м", "m", "m", "m", "p", "m",
                             "น.", "dk", "मि"}));
  };
  // Indonesian has d for the second, the letter that English uses for the day.
  const auto second = [&](int64_t value) {
    return with(value, Pick({"s", "초", "秒", "秒", "秒", "s", "s", "с", "s", "s", "s", "s", "d",
                             "วิ", "sn", "से"}));
  };
  // The largest unit that isn't zero decides the form. The smaller one is shown even at zero, so
  // 3600 gives 1 hour and 0 minutes; under a minute there are only seconds, and 0 gives 0 seconds.
  const std::string text = days >= 1      ? day(days) + ' ' + hour(hours)
                           : hours >= 1   ? hour(hours) + ' ' + minute(minutes)
                           : minutes != 0 ? minute(minutes) + ' ' + second(sec % 60)
                                          : second(sec % 60);
  // The frame around the time comes from GetText, not from the wordings built in here. Where only
  // those can be relied on, pass false and get the bare time.
  return usingPostFix ? StringUtil::Format(GetText(LanguageID::COMMON_TIME_LEFT), text) : text;
}

// Goes by its argument, not by the current language, and writes each name in the language itself,
// so players can find theirs whatever is set.
std::string LanguageManager::GetLanguageNameText(Language lan) {
  // Slot 0 is a filler, so the index isn't shifted as in Pick: language 2 reads kNames[2], but
  // wordings[1] there.
  static constexpr const char* kNames[] = {
      "",           "ENGLISH",          "한국어",  "繁體中文", "简体中文", "日本語",
      "Français",   "Deutsch",          "Русский", "Español",  "Italiano", "Português",
      "Tiếng Việt", "Bahasa Indonesia", "ไทย",     "Türkçe",   "हिन्दी"};
  const int index = static_cast<int>(lan);
  // An unknown language gives an empty string here, where Pick would fall back to English. The
  // bound follows the table's size, while Pick's 16 is fixed: one more language needs a name here,
  // a new number there and another wording in every list.
  return index > 0 && index < static_cast<int>(std::size(kNames)) ? kNames[index] : "";
}

// About the program running twice; a connection from a second device has its own text in
// GetDuplicatedDeviceText.
std::string LanguageManager::GetAlreadyRunningText() {
  return Pick({"The game is already running.", "게임이 이미 실행 중입니다.", "遊戲已在執行中。",
               "游戏已在运行。", "ゲームはすでに起動しています。", "Le jeu est déjà lancé.",
               "Das Spiel läuft bereits.", "Игра уже запущена.", "El juego ya está abierto.",
               "Il gioco è già aperto.", "O jogo já está aberto.", "Trò chơi đang chạy rồi.",
               "Game sudah berjalan.", "เกมเปิดอยู่แล้ว", "Oyun zaten açık.", "गेम पहले से चल रहा है।"});
}

// Promises that nothing was changed, so show it only where the saves were left as they were. A
// path that has already written or reset something needs another text.
std::string LanguageManager::GetCantOpenText() {
  return Pick({"Your save games can't be opened. Nothing was changed.",
               "저장 데이터를 열 수 없습니다. 바뀐 것은 없습니다.", "無法開啟存檔。沒有任何變更。",
               "无法打开存档。没有任何更改。", "セーブデータを開けません。何も変更していません。",
               "Impossible d'ouvrir tes sauvegardes. Rien n'a été modifié.",
               "Deine Spielstände lassen sich nicht öffnen. Nichts wurde geändert.",
               "Не удалось открыть сохранения. Ничего не изменено.",
               "No se pueden abrir tus partidas guardadas. No se ha cambiado nada.",
               "Impossibile aprire i salvataggi. Nulla è stato modificato.",
               "Não foi possível abrir seu progresso salvo. Nada foi alterado.",
               "Không mở được dữ liệu đã lưu. Không có gì bị thay đổi.",
               "Data simpananmu tidak bisa dibuka. Tidak ada yang diubah.",
               "เปิดข้อมูลที่บันทึกไว้ไม่ได้ ไม่มีอะไรถูกเปลี่ยน",
               "Kayıtların açılamıyor. Hiçbir şey değiştirilmedi.",
               "सहेजा गया डेटा नहीं खुल रहा। कुछ भी बदला नहीं गया।"});
}

// Leaves open which side is older, so it fits when the versions are only known to differ.
// GetNeedUpdateText puts the update on the game.
std::string LanguageManager::GetOtherVersionText() {
  return Pick({"The game and its server have different versions. Please update the older one.",
               "게임과 서버의 버전이 다릅니다. 오래된 쪽을 업데이트해 주세요.",
               "遊戲與伺服器的版本不同，請更新較舊的一方。",
               "游戏与服务器的版本不同，请更新较旧的一方。",
               "ゲームとサーバーのバージョンが違います。古いほうを更新してください。",
               "Le jeu et son serveur ont des versions différentes. Mets à jour le plus ancien.",
               "Spiel und Server haben verschiedene Versionen. Bitte aktualisiere die ältere.",
               "Версии игры и сервера различаются. Обнови более старую.",
               "El juego y su servidor tienen versiones distintas. Actualiza la más antigua.",
               "Il gioco e il server hanno versioni diverse. Aggiorna quella più vecchia.",
               "O jogo e o servidor têm versões diferentes. Atualize a mais antiga.",
               "Trò chơi và máy chủ khác phiên bản. Hãy cập nhật bên cũ hơn.",
               "Versi game dan server berbeda. Perbarui yang lebih lama.",
               "เกมกับเซิร์ฟเวอร์เป็นคนละเวอร์ชัน โปรดอัปเดตฝั่งที่เก่ากว่า",
               "Oyunla sunucunun sürümleri farklı. Lütfen eski olanı güncelle.",
               "गेम और सर्वर के संस्करण अलग हैं। कृपया पुराने वाले को अपडेट करें।"});
}
