#pragma once

#include "data/records/EquipmentData.h"
#include "data/spec/Kinds.h"

// Kinds of channels; a channel's name begins with its kind's.
ENUM(PhotonChannel, int, SYSTEM, PUBLIC, VIP)
ENUM(PhotonChatDataType, int, SYSTEM, PUBLIC, VIP)
ENUM(SubChatType, int, None, Notice, Message, GetEquipment, MineJackpot)

// One line of chat, as it travels.
struct PhotonChatMessage {
  PhotonChatDataType type = PhotonChatDataType::PUBLIC;
  SubChatType subType = SubChatType::None;
  Language lan = Language::NONE;  // of a public line, and of who writes to the lounge
  double sendTime = 0;            // since 1970
  int server = 0;
  std::string nick;
  int uid = 0;
  int base_uid = 0;  // of a VIP line
  int best = 0;      // stage
  int sRank = 0;     // among the stages; 0: none
  std::string msg;
  std::shared_ptr<EquipmentData> equip;
  std::string systemMsgJson;  // what was won

  FIELDS(PhotonChatMessage, type, subType, lan, sendTime, server, nick, uid, base_uid, best, sRank,
         msg, equip, systemMsgJson)
};

struct PhotonChatData {
  std::string channelName, sender;  // the sender's uid
  std::shared_ptr<PhotonChatMessage> message;
};

// What the game server's chat has to tell.
struct ChatLine {
  std::int64_t id = 0;
  std::string sender, message;

  FIELDS(ChatLine, id, sender, message)
};
struct ChatNews {
  struct Channel {
    std::string name;
    std::vector<ChatLine> messages;

    FIELDS(Channel, name, messages)
  };
  std::vector<Channel> channels;

  FIELDS(ChatNews, channels)
};
