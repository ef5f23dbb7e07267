#pragma once

namespace localserver {

// Times are seconds since 1970. Players without an account are the invented rivals; the real
// ones count from 1001.
inline constexpr const char* kSchema = R"sql(
CREATE TABLE IF NOT EXISTS meta(key TEXT PRIMARY KEY, value) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS accounts(
  id INTEGER PRIMARY KEY AUTOINCREMENT, platform TEXT NOT NULL, auth_id TEXT NOT NULL,
  secret TEXT NOT NULL, vip_key TEXT NOT NULL, UNIQUE(platform, auth_id));
CREATE TABLE IF NOT EXISTS players(
  uid INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER REFERENCES accounts ON DELETE CASCADE,
  server INTEGER NOT NULL, nickname TEXT UNIQUE COLLATE NOCASE, named INTEGER NOT NULL DEFAULT 0,
  country TEXT NOT NULL DEFAULT '', level INTEGER NOT NULL DEFAULT 1,
  updated INTEGER NOT NULL DEFAULT 0, session INTEGER,
  info TEXT NOT NULL DEFAULT 'null', snapshot TEXT NOT NULL DEFAULT 'null',
  UNIQUE(account, server));
INSERT OR IGNORE INTO sqlite_sequence SELECT 'players', 1000
  WHERE NOT EXISTS(SELECT 1 FROM sqlite_sequence WHERE name='players');
CREATE TABLE IF NOT EXISTS sessions(
  id INTEGER PRIMARY KEY AUTOINCREMENT, token TEXT NOT NULL UNIQUE,
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, uid INTEGER);
CREATE INDEX IF NOT EXISTS sessions_by_uid ON sessions(uid);
CREATE INDEX IF NOT EXISTS sessions_by_account ON sessions(account);
CREATE TABLE IF NOT EXISTS saves(
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, category TEXT NOT NULL,
  session INTEGER NOT NULL, number INTEGER NOT NULL, data TEXT NOT NULL,
  PRIMARY KEY(uid, category));
CREATE TABLE IF NOT EXISTS mails(
  id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  title TEXT NOT NULL, text TEXT NOT NULL, reward TEXT NOT NULL, key INTEGER NOT NULL,
  count INTEGER NOT NULL, product TEXT NOT NULL, start INTEGER NOT NULL, expire INTEGER NOT NULL,
  claimed INTEGER NOT NULL DEFAULT 0);
CREATE INDEX IF NOT EXISTS mails_by_uid ON mails(uid, claimed);
CREATE TABLE IF NOT EXISTS claims(
  id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  kind INTEGER NOT NULL, things TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS claims_by_uid ON claims(uid);
CREATE TABLE IF NOT EXISTS purchases(
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, uid INTEGER NOT NULL,
  product TEXT NOT NULL, time INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS purchases_by_account ON purchases(account, time);
CREATE TABLE IF NOT EXISTS codes(
  code TEXT PRIMARY KEY COLLATE NOCASE, target TEXT NOT NULL,
  account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, UNIQUE(target, account));
CREATE INDEX IF NOT EXISTS codes_by_account ON codes(account);
CREATE TABLE IF NOT EXISTS used_codes(
  code TEXT NOT NULL COLLATE NOCASE, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  PRIMARY KEY(code, account));
CREATE INDEX IF NOT EXISTS used_codes_by_account ON used_codes(account);
CREATE TABLE IF NOT EXISTS scores(
  board TEXT NOT NULL, period INTEGER NOT NULL,
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  digits INTEGER NOT NULL, score TEXT NOT NULL, updated INTEGER NOT NULL,
  PRIMARY KEY(board, period, uid)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS scores_by_rank ON scores(board, period, digits DESC, score DESC, updated);
CREATE INDEX IF NOT EXISTS scores_by_uid ON scores(uid);
-- How many stand on a board, by the length of their score and its first two digits: a rank is told
-- without counting everybody before it.
CREATE TABLE IF NOT EXISTS crowds(
  board TEXT NOT NULL, period INTEGER NOT NULL, part INTEGER NOT NULL, players INTEGER NOT NULL,
  PRIMARY KEY(board, period, part)) WITHOUT ROWID;
INSERT INTO crowds SELECT board, period, digits*100+substr(score,1,2), COUNT(*) FROM scores
  WHERE NOT EXISTS(SELECT 1 FROM crowds) GROUP BY 1, 2, 3;
CREATE TRIGGER IF NOT EXISTS enters AFTER INSERT ON scores BEGIN
  INSERT INTO crowds VALUES(NEW.board, NEW.period, NEW.digits*100+substr(NEW.score,1,2), 1)
    ON CONFLICT DO UPDATE SET players=players+1;
END;
CREATE TRIGGER IF NOT EXISTS leaves AFTER DELETE ON scores BEGIN
  UPDATE crowds SET players=players-1 WHERE board=OLD.board AND period=OLD.period
    AND part=OLD.digits*100+substr(OLD.score,1,2);
  DELETE FROM crowds WHERE board=OLD.board AND period=OLD.period AND players=0;
END;
CREATE TRIGGER IF NOT EXISTS moves AFTER UPDATE ON scores BEGIN
  UPDATE crowds SET players=players-1 WHERE board=OLD.board AND period=OLD.period
    AND part=OLD.digits*100+substr(OLD.score,1,2);
  INSERT INTO crowds VALUES(NEW.board, NEW.period, NEW.digits*100+substr(NEW.score,1,2), 1)
    ON CONFLICT DO UPDATE SET players=players+1;
END;
DROP TABLE IF EXISTS offers;
CREATE TABLE IF NOT EXISTS duels(
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, target INTEGER NOT NULL,
  offered INTEGER NOT NULL, PRIMARY KEY(uid, target)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS tallies(
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, what TEXT NOT NULL,
  day INTEGER NOT NULL, count INTEGER NOT NULL, PRIMARY KEY(uid, what)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS friends(
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  friend INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  accepted INTEGER NOT NULL, time INTEGER NOT NULL, PRIMARY KEY(uid, friend));
CREATE INDEX IF NOT EXISTS friends_by_friend ON friends(friend, accepted, time);
CREATE TABLE IF NOT EXISTS gifts(
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  friend INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  day INTEGER NOT NULL, PRIMARY KEY(uid, friend)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS gifts_by_friend ON gifts(friend);
CREATE TABLE IF NOT EXISTS raids(
  id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  raid_index INTEGER NOT NULL, lv INTEGER NOT NULL, permit INTEGER NOT NULL, state INTEGER NOT NULL,
  start INTEGER NOT NULL, end INTEGER NOT NULL, hp REAL NOT NULL, last_hit INTEGER NOT NULL DEFAULT 0,
  helped INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS raids_by_owner ON raids(owner, end);
CREATE INDEX IF NOT EXISTS raids_running ON raids(end) WHERE state=1;
CREATE TABLE IF NOT EXISTS raid_members(
  raid INTEGER NOT NULL REFERENCES raids ON DELETE CASCADE,
  uid INTEGER NOT NULL REFERENCES players ON DELETE CASCADE,
  joined INTEGER NOT NULL DEFAULT 0, fighting INTEGER NOT NULL DEFAULT 0,
  total REAL NOT NULL DEFAULT 0, damage TEXT NOT NULL DEFAULT '', claimed INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY(raid, uid));
CREATE INDEX IF NOT EXISTS raid_members_by_uid ON raid_members(uid, claimed);
CREATE TABLE IF NOT EXISTS jackpots(
  key TEXT PRIMARY KEY, number INTEGER NOT NULL, pot INTEGER NOT NULL, updated INTEGER NOT NULL);
CREATE TABLE IF NOT EXISTS chats(
  id INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT NOT NULL, sender INTEGER NOT NULL,
  message TEXT NOT NULL, time INTEGER NOT NULL);
CREATE INDEX IF NOT EXISTS chats_by_channel ON chats(channel, id);
)sql";

}  // namespace localserver
