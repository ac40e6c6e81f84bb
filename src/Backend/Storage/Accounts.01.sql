CREATE TABLE players (
  key INTEGER PRIMARY KEY,
  id TEXT NOT NULL UNIQUE,
  token BLOB NOT NULL UNIQUE, -- the hash of the player's access token
  version INTEGER NOT NULL
);

CREATE TABLE sections (
  player INTEGER NOT NULL REFERENCES players,
  name TEXT NOT NULL,
  data BLOB NOT NULL,
  PRIMARY KEY (player, name)
) WITHOUT ROWID;

CREATE TABLE deeds (
  id TEXT PRIMARY KEY
) WITHOUT ROWID;

CREATE TABLE configs (
  hash TEXT PRIMARY KEY,
  text TEXT NOT NULL
) WITHOUT ROWID;
